#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Presets of graphics quality. Manual: the player has changed a part of the preset.
ENGINE_ENUM(QualitySettingLevel, Manual = -1, Low = 0, Medium = 1, High = 2, Ultra = 3)
}
