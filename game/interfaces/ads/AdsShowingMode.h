#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Places of the game where an advertisement may interrupt it; they can be combined.
ENGINE_ENUM(AdsShowingMode, Nowhere = 0, BeforeBattle = 1, AfterBattle = 2, OnQuit = 4, Everywhere = 7)
}
