#pragma once

#include "game/ui/framework/parts/StateVisualizer.h"

namespace KV
{
/// Flags of a clan.
ENGINE_ENUM(ClanVisualState, None = 1, Self = 2)
using VisualStateOfClan = VisualState<ClanVisualState>;
}
