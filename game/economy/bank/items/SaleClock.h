#pragma once

namespace KV
{
/// Seconds from now until a Unix time of the server's clock; negative once it has passed.
int SecondsUntil(int64_t time);
}
