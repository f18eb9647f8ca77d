#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Options of the game. Keys of stored preferences contain the names.
ENGINE_ENUM(GameSettingsParameter, None = 0, ClippingPlanes = 1, Effects = 2, Shadows = 3, Textures = 4,
    MasterVolume = 5, Login = 6, FullScreen = 7, Quality = 8, PostProc = 9, Account = 10, AddObj = 11,
    JoystickSens = 101, LeftHanded = 102, SecondShootButton = 103, DoubleTapShot = 104, BackingReverse = 105,
    CameraLock = 106, CameraVerticalControl = 107, AlternativeCamera = 108, AutoAim = 109, SensitivityAutolock = 110,
    CompactConsumables = 111, AlterMobileControl = 112, FloatingJoystickMove = 113, FloatingJoystickAiming = 114,
    TurretLock = 115, MailAccount = 201, FBAccount = 202, OKAccount = 203, VKAccount = 204, Language = 205,
    Server = 206, Notifications = 207, PlayerID = 208, Social = 209, Markers = 301, MarkerPlayerName = 302,
    MarkerFlag = 303, MarkerHP = 304, MarkerUnitLevel = 305, MarkerUnitClass = 306, MarkerUnitModel = 307,
    MarkerClanName = 308, MarkerClanRank = 309, ShowDamage = 310, MusicVolume = 401, EffectsVolume = 402,
    SpeechVolume = 403)
}
