#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Services of a scene that project-wide code looks up at run time.
ENGINE_ENUM(StaticType, Empty = 12, StaticContainer = 13, PlayerListController = 48)
}
