#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Who gets an event. Only Local never leaves this client.
ENGINE_ENUM(EventTargetType, ToNoone = 0, Local = 1, ToAll = 2, ToOthers = 3, ToSpecific = 4, ToMaster = 5)
}
