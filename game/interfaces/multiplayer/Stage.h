#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How far a battle room is. It only goes forward.
ENGINE_ENUM(Stage, WaitForResponse = 0, OpenRoom = 1, Battle = 2)
}
