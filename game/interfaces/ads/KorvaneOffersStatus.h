#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How far the player went with one of the maker's other games.
ENGINE_ENUM(KorvaneOffersStatus, Clicked = 0, Installed = 1)
}
