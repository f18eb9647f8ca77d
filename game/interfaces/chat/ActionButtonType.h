#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kinds of button of a server notification. The server knows them by name.
ENGINE_ENUM(ActionButtonType, None = 0, Acquire = 1, Proceed = 2, Close = 3, OK = 4)
}
