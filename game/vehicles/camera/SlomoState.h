#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Full while a slow motion stays at its target scale. The message SlomoStateChanged carries it.
ENGINE_ENUM(SlomoState, None = 0, Full = 1)
}
