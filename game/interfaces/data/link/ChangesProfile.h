#pragma once

namespace KV
{
enum class DataKey : int;

/// Whether this request changes what the player has: cars and their equipment, money, rewards or names. When it gets no
/// answer or is refused, the client's profile may be out of date.
bool ChangesProfile(DataKey key);
}
