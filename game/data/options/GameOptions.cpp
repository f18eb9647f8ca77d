#include "game/interfaces/data/GameOptions.h"

namespace KV
{
// Here and not in the header, where many sources would compile them.
GameOptions::GameOptions() = default;
GameOptions::GameOptions(const GameOptions&) = default;
GameOptions::GameOptions(GameOptions&&) noexcept = default;
GameOptions& GameOptions::operator=(const GameOptions&) = default;
GameOptions& GameOptions::operator=(GameOptions&&) noexcept = default;
GameOptions::~GameOptions() = default;
}
