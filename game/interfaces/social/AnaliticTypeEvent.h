#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The kind of event that ISocialService::SendAnalitic passes to a network.
ENGINE_ENUM(AnaliticTypeEvent, None = 0, Purchase = 1)
}
