#pragma once

#include "engine/base/Object.h"

namespace KV
{
/// The game server's rules for clans.
class ClanSettings final : public engine::Object
{
public:
    int MinLevelRequest = 0; // the lowest level at which a player may ask to join one
};
} // namespace KV
