#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The player's progress with one of the maker's other games.
ENGINE_ENUM(KorvaneOffersStatus, Clicked = 0, Installed = 1)
}
