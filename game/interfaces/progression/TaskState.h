#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Whether a task of the battle tutorial begins or ends.
ENGINE_ENUM(TaskState, None = 0, Begin = 1, End = 2)
}
