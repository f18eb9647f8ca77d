#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The events that a view performs. KELAnimationEvent is numbered differently, so convert by name.
ENGINE_ENUM(KELViewEvent, Open = 0, Close = 1, Select = 2, Deselect = 3, Enable = 4, Disable = 5, MouseIn = 6,
    MouseOut = 7, MouseHover = 8, MouseDown = 9, MouseUp = 10, Click = 11, Hold = 12, Kill = 13, Show = 14, Hide = 15)
}
