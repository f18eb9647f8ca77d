#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The requests that the router knows, each with a route of its own.
ENGINE_ENUM(DataKey, None = 0, ResearchUnit = 1, BuyUnit = 2, SellUnit = 3, SelectUnit = 4, BuyConsumable = 5,
    SellConsumable = 6, CrewTrain = 7, CrewBoost = 8, BuyCamouflage = 9, BuyDecal = 10, InstallCamouflage = 11,
    InstallDecal = 12, InstallConsumable = 13, UpgradeModule = 14, BoostModule = 15, SendBattleChatMessage = 16,
    Login = 21, SaveToServer = 22, UnlockVehicle = 23, BuyHangarSlot = 24, TaskUpdate = 25, ChangeNickName = 26,
    PickParty = 27, GetScore = 28, SkipNickName = 29, GetDaily = 30, GetChatMessages = 31, GetClanChatMessages = 32,
    SetChatMessage = 33, SetClanChatMessage = 34, BuyVip = 35, BuyProductForCashAndroid = 36,
    BuyProductForCashApple = 37, BuyProductForCashWinStor = 38, GetLevelUpAward = 39, Register = 40,
    RecoverPassForEmail = 41, BuyProductForCashSteam = 42, BuyProductForCashSteamFinalize = 43,
    BuyProductForCashSteamCancel = 44, BuyProductForCashGC = 45, BuyProductForCashGCFinalize = 46,
    BuyProductForCashGCCancel = 47, BuyProductForCashAmazon = 48, BuySmileKit = 49, BuyProductForCashFacebook = 50,
    BuyProductForCashFake = 51, GetClans = 52, CheckForNewMessagesChat = 53, Crew = 100, Consumables = 101,
    Consumable = 102, UnitConsumables = 103, PlayerStat = 104, NotificationCallback = 105, RateGameConfirm = 106,
    RateGameCancel = 107, PhotonSettings = 201, BattleEvents = 301, AddFriend = 401, RemoveFriend = 402,
    AutoRefill = 403, GetBankItems = 404, GetFriends = 405, AddToBlackList = 406, ChatBan = 407, Eula = 408,
    ClanActionPersonalFee = 501, ClanAtionCommonFee = 502, ClanActionExclude = 503, ClanActionProlongMaintenace = 504,
    ClanActionContribute = 505, ClanActionIncrease = 506, ClanActionLeave = 507, ClanActionDecrease = 508,
    ClanActionTournament = 509, ClanActionClanInfoTop = 510, ClanActionAcceptMember = 511, ClanActionRefuseMember = 512,
    ClanActionBuffLevelUp = 513, ClanActionBuffSelect = 514, ClanActionConsumableLevelUp = 515,
    ClanActionAddRequest = 516, ClanActionSendInvite = 517, ClanActionNotification = 518, AdsGetReward = 550,
    AdsWatchingStart = 551, AdsWatchingEnd = 552, BuyingConsumGet = 561, BuyingConsumApply = 562, BuffGet = 563,
    CurrencyMine = 564)

// Its name begins with a Cyrillic letter, and so does the last part of the request's path.
ENGINE_ENUM_NAME(DataKey, CurrencyMine, "СurrencyMine")
}
