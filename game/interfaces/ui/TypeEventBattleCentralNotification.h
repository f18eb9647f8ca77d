#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The messages in the middle of the battle screen.
ENGINE_ENUM(TypeEventBattleCentralNotification, None = 0, UnitDestroyed = 1, BaseCaptureSuccess = 2,
    BaseCaptureFail = 3, Revenge = 4, OwnUnitDestroyed = 5)
}
