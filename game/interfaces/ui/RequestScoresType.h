#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the ratings window was opened for.
ENGINE_ENUM(RequestScoresType, None = 0, User = 1, EndBattle = 2)
}
