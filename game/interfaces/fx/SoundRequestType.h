#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Which sound table a request is meant for.
ENGINE_ENUM(SoundRequestType, None = 0, UI = 1, Simple = 2, Continuous = 3)
}
