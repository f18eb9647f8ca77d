#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What kind of opponent a bot is.
ENGINE_ENUM(BotBehaviours, Target = 0, Fighter = 1, Agressor = 2, TutorialBot = 3, RotateInPlace = 4)
}
