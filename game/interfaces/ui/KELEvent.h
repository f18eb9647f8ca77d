#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Events of the interface. The bridge turns some of them into bus messages by a table: the numbers of the two differ.
ENGINE_ENUM(KELEvent, None = -1, WindowClosed = 0, WindowOpened = 1, ResolutionChanged = 2, BottomItemClicked = 3,
    CamouflageSelected = 4, CrewTrainButton = 5, DataResponse = 6, DataRequest = 7, DecalSelected = 8, AnyKeyReady = 9,
    VersionMatches = 10, MapSelected = 11, ModuleTypeSelected = 12, Page = 13, ShopTab = 14, UnitHangarSelected = 15,
    SoundRequestUI = 16, BuyConsumable = 17, EquipmentSlotSelected = 18, ShopSlotClicked = 19, LayoutRequest = 20,
    BalanceChanged = 21, ConsumableBought = 22, ConsumablesUpdated = 23, BackNavigation = 24, ShopSlotForced = 25,
    BottomItemForced = 26, DataInited = 27, BattleInit = 28, TreeUnitSelected = 29, UnitBattleStarted = 30,
    UnitBattleDestroyed = 31, LevelLoaded = 32, SettingsChanged = 33, CrewUpdated = 34, ConsumableUse = 35,
    BuyUnit = 36, UnitBought = 37, Hit = 38, UnitBattleGot = 39, ToHangar = 40, SettingsUpdate = 41,
    UnitBattleSelected = 42, PlayerConnected = 43, PlayerDisconnected = 44, PlayerLoaded = 45, BuyModule = 46,
    ModuleBought = 47, QuitToHangar = 48, SlotBought = 49, MatchMakerUpdate = 50, Input = 51, LoadMapRequest = 52,
    TaskUpdateButton = 53, TaskUpdate = 54, TaskInfo = 55, Cheat = 56, MessageBox = 57, MessageBoxResult = 58,
    Button = 59, CameraStateSwitched = 60, Preview = 61, AddIndicator = 62, ScoreUpdate = 63, BuyStickerKit = 64,
    CeaseUI = 65, LockUI = 66, EnableCursor = 67, UnitBattleCreated = 68, BuySlot = 69, TutorialTask = 70,
    RemoveUnitIndicator = 71, ChatMessage = 72, SideSelected = 73, DeBuff = 74, TutorialComplete = 75,
    TutorialStepComplete = 76, NickChanged = 77, CamouflageType = 78, MiniMapClick = 79, LayoutComplete = 80,
    AnyKeyPressed = 81, WindowAppeared = 82, AddBaseIndicatorMiniMap = 83, WndActivatedAlpha = 84, TankTreePreview = 85,
    ServerPicked = 86, NotificationUpdate = 87, BattleUIInited = 88, ConsumableDeath = 89, WindowInited = 90,
    BattleCentralNotification = 91, LanguageChanged = 92, UnitAimed = 93, IncomingChatMessage = 95,
    OutgoingChatMessage = 96, PlatformScreenshotPost = 97, PlatformShowMyAchievments = 98,
    PlatformShowMyLeaderboard = 99, BankBuyProductId = 100, PlatformLogin = 101, LoadMapResponse = 102,
    ProfileInited = 103, PlayerRequest = 104, NotificationResult = 105, OnSpectate = 106, SetAimer = 107,
    PlatformRegister = 108, PlatformUserLoginned = 109, SentConfirmationRequestByEmail = 110,
    RegistrationByEmailRejected = 111, RequestPassRecoveryFromEmail = 112, PlatformUserLogout = 113,
    CruiseControleStateChanged = 114, PrepareToEndBattle = 115, BankInited = 116, PreLoading = 117,
    FullScreenSale = 118, CursorEnabled = 119, ChestResult = 120, VIPStateChanged = 121, EastLanguage = 122,
    PlayerResponse = 123, PlayerClicked = 124, InputTypeChanged = 125, FullScreenMode = 126, Gift = 127,
    BankItemsChanged = 128, BankSpecialTransition = 129, PlayerTeamChanged = 130, SmileKitBought = 131,
    ChangingHangarMap = 132, DiscountExpired = 133, TextBoxLink = 134, LicenseAccepted = 135, SocialEnableButton = 136,
    SocialDisableBlock = 137, HangarBgrClick = 138, PlatformUserPreLoginned = 139, DailyTasksUpdated = 140,
    NoMoreBankItems = 141, ClanAction = 142, ClanRefresh = 143, ChatTab = 145, ClanMemberOffer = 146,
    NotificationNewEventInHangar = 147, AdvertisingModule = 148, AdvertisingStart = 149, AdvertisingSendData = 150,
    AdvertisingShow = 151, AdvertisingShowStat = 152, RefreshAdsWatches = 153, GlobalMessageBox = 154,
    GlobalProductionSendData = 155, ExchangeConsumable = 156, BuyingBuffs = 157, GoldMine = 158,
    VisualModuleSelected = 159, WheelsSelected = 160, ForceSelectItemBottom = 161, DeBuffAccept = 162)
}
