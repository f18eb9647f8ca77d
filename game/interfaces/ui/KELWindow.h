#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Windows of the interface. Templates and lists store the numbers.
ENGINE_ENUM(KELWindow, None = -1, Upgrades = 0, PanelBot = 1, PanelTop = 2, Loader = 3, Equipment = 4, Module = 6,
    Hangar = 7, Rating = 8, UnitSelection = 10, Stat = 11, Settings = 12, Donation = 13, Social = 14, Shop = 15,
    Background = 16, Ammunition = 17, RankUp = 18, TavroTree = 19, BattleEquipment = 20, BattleScoreOfCommand = 21,
    BattleAmmunition = 22, BattleCenter = 23, BattleCaptureBases = 24, BattleTurretRotationIndicator = 25,
    BattleChat = 27, MatchMaker = 28, Tasks = 29, BattleConsumables = 30, BattleResult = 31, MessageBox = 32,
    BattleControls = 33, BattleIndicators = 34, BattleMiniMap = 35, Login = 36, BattleJoystick = 37, PickParty = 38,
    EndBattle = 39, Locker = 40, BattleIndicatorCommands = 41, BattleTutorialTask = 42, DailyBonus = 43,
    BattleChatMessage = 45, BattleDebuff = 46, Tutorial = 47, WndBattleConsumablesCompact = 48, PickServer = 49,
    BattleJoystickTurret = 50, WndBattleFeedbackHit = 51, BattleBinoculars = 52, Chat = 53, MapLoader = 54,
    BattleShooting = 55, StatPlayer = 56, Notification = 57, BattleSpectator = 58, RateGame = 59, OurGames = 60,
    Ranks = 61, GlobalMap = 62, NotificationMini = 63, Mail = 64, CruiseControl = 65, FullScreenSale = 66,
    ScreenController = 67, License = 68, TorneioAward = 69, NotificationPointer = 71, PopupPlayer = 73,
    BattleSlots = 75, Kit = 76, Clans = 77, ClanAward = 78, Invitation = 79, TutorialClans = 80, CapWebGL = 81,
    SocialCapWebGL = 82, SelectPlatformCapWebGL = 83, AdvertisingModule = 84, GlobalMessageBox = 85)
}
