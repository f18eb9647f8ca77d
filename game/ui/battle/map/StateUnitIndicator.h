#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What has happened to the vehicle of a minimap marker or of a team icon.
ENGINE_ENUM(StateUnitIndicator, None = 0, UnitDestroy = 1, UnitSendMessageForChat = 2)
}
