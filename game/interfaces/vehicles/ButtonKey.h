#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the player can press. The names are also those of the device actions.
ENGINE_ENUM(ButtonKey, None = -1, Fire1 = 0, Fire2 = 1, Jump = 2, Sit = 3, Use = 4, SwitchCamera = 5, Tab = 6,
    Cancel = 7, Grenade = 8, Chat = 9, Settings = 10, Zoom = 11, Cursor = 12, SkipTutor = 13, Esc = 14, UIAction = 15,
    Space = 16, Left = 17, Right = 18, Up = 19, Down = 20, Slot_1 = 21, Slot_2 = 22, Slot_3 = 23, Slot_4 = 24,
    Slot_5 = 25, MiniMap = 26, Support = 27, UIFocus = 28, SocialLogin = 29, OKLogin = 30, VKLogin = 31, MMLogin = 32,
    Spectator = 33, CameraAlign = 34, CruiseControl = 35, BattleChat = 36, SocialJoin = 37, OptionsAccept = 38,
    SocialAward = 39, SkipTooltip = 40)
}
