#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Buttons of the hangar that carry a badge.
ENGINE_ENUM(NotificationType, Module = 0, Crew = 1, Tasks = 2, Actions = 3)
}
