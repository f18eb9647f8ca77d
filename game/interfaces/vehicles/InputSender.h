#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Where an input comes from: the interface, the input hub itself, a device, or the last value that the hub sent.
ENGINE_ENUM(InputSender, None = 0, UI = 1, Manager = 2, External = 3, Archive = 4)
}
