#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Control that an option is shown with.
ENGINE_ENUM(SettingType, Toggle = 0, Slider = 1, Picker = 2, Button = 3, ToggleMulti = 4, ToggleShort = 5,
    ButtonServer = 6, PickerCycle = 7, Input = 8, ToggleHalf = 9, ToggleTriple = 10)
}
