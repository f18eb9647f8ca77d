#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a badge shows.
ENGINE_ENUM(NotificationState, Inactive = 0, Warning = 1, InProgress = 2, Default = 3)
}
