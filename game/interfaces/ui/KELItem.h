#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kinds of item that windows are filled with. Templates and lists store the numbers.
ENGINE_ENUM(KELItem, None = 0, Upgrade = 1, Bottom = 2, Equipment = 3, EquipGroup = 4, Button = 5, Parameter = 6,
    Rating = 7, Lobby = 8, Map = 9, CheckBox = 10, Donation = 12, Tab = 13, ParameterShop = 14, Toggle = 15,
    TreeCompareSlot = 16, TitleSeparator = 17, EquipmentBattle = 18, TankTree = 19, BattlePlayer = 20,
    BattleBaseIndicator = 21, SettingsLine = 22, Slider = 23, Picker = 24, Matchmaker = 25, Task = 26,
    ConsumableBattle = 28, BattleResult = 29, StatPanel = 30, StatTopItem = 31, StatLine = 32, BattleTankIndicator = 33,
    AmmoInfoLine = 34, BattleMapIndicatorAnyUnit = 35, BattleMapIndicatorMineUnit = 36, PickParty = 37,
    BattleIndicatorCommand = 38, DailyBonus = 39, ParameterDayBonus = 41, PickerCycled = 42, BattleChatMessage = 43,
    BattleDebuf = 44, Input = 45, PickServer = 46, BattleMapIndicatorWarning = 47, BattleBaseIndicatorForMiniMap = 48,
    ConsumableBattleCompact = 49, PlayerResult = 50, TabRating = 51, Scroll = 52, Chat = 53, BattleChatButtons = 54,
    Smile = 55, SmileKit = 56, OurGames = 57, Rank = 58, BattleCommonIndicatorForMiniMap = 59, TorneioAward = 60,
    ButtonChat = 61, ButtonRating = 62, BattleTaskLine = 63, Link = 64, ClanRatingLine = 65, ClanRatingLeague = 66,
    ClanMemberRating = 67, Notification = 68, ClanMemberExclude = 69, ClanMemberCoffers = 70, ClanItem = 71,
    TabClans = 72, ItemLevelUpgrade = 73, ItemModule = 74, ItemProduction = 75, ItemKit = 76, TabSettings = 78,
    CustomParameter = 79, RewardRankUp = 80, AimingMarker = 81)
}
