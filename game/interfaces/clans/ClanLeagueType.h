/*
 * Lists the clan leagues; a value-initialised one is None.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(ClanLeagueType, None = 0, Brilliant = 1, Gold = 2, Silver = 3, Bronze = 4)
}
