#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What services say to each other. Content and other players hold members by number, so every value is fixed.
ENGINE_ENUM(Message, None = -1, Button, Axis, ConsumableUsed, Hit, CaptureBase, Connected, Disconnected, Destroy,
    UnitBattleGot, Instantiated, Say, BattleStarted, ShowWindowSets, StaticInit, ButtonUI, ProfileUpdated,
    LoadMapProcess, LoadMapComplete, DataTransferResponse, DataTransferCallback, MISSING, StoreAction, StoreCallBack,
    CrewTrainingStart, DataRequest, DataResponse, CrewTrainButton, CamouflageSelected, DecalSelected, TranslateAll = 30,
    UnitHangarSelected, BuyConsumable, Page, BalanceChanged, ConsumableBought, ConsumableInstall, UnitBattleDestroyed,
    DataInited, DataUpdated, WindowClosed, Debug, Cheat, ConsumableUse, BuyUnit, UnitBought, ChangeStage, ToHangar,
    CrewUpdated, PlayerTeamChanged, UnitBattleSelected, PlayerConnected, PlayerDisconnected, UnitLoaded, WeaponUsed,
    UnitBattleCreated, BuyModule, ModuleTypeSelected = 58, ShopTab, ChangeZoomState, BuySlot, ModuleBought,
    MoveStateChange, SlotBought, MatchMakerUpdate, StatisticUpdate, BattleResult, TaskUpdate = 69, TaskUpdateButton,
    LoadMapRequest = 72, CapturedBase, MessageBox, MessageBoxResult, CameraChangedPoint = 77, CameraStateSwitched,
    AddIndicator, RemoveIndicator, StatisticsCalculated, ScoreUpdate, LayoutRequest, QuitToHangar, Input, CeaseUI,
    LockUI, EffectRequest, EnableCursor, ServerDataReceived, SoundRequestUI, TutorialTask, SettingsChanged,
    SettingsUpdate, ChatMessage, SideSelected, DeBuff, ConsumableDeath, TutorialComplete, TutorialStepComplete, Timeout,
    PrepareToEndBattle, CameraFocus, ChangeNick, UISettingChange, NickChanged, CamouflageType, MiniMapClick,
    LayoutComplete, AnyKeyPressed, WindowAppeared, WindowInited, WndActivatedAlpha, EnableButton, EnableAxis,
    TankTreePreview, HPChanged, ServerPicked, SoundRequest, Death, WindowOpened, NotificationUpdate, BattleLayoutInited,
    Notification, BattleCentralNotification, UnitAimed, LanguageChanged, PlatformUserLoginned,
    PlatformReportLeaderboardScore, PlatformScreenshotPost, PlatformReportAchievement, PlatformShowMyAchievments,
    BankBuyProductId, PlatformInitializationFinished, PlatformRegister, PlatformLogin, PlatformShowMyLeaderboard,
    ObjectCrashed, IncomingChatMessage, OutgoingChatMessage, LoadMapResponse, VoiceRequest, SteerStateChange,
    TutorialRequest, BuyStickerKit, StatisticsRedirect, PlayerActionRequest, NotificationResult, OnSpectate, SetAimer,
    SetAimed, SentConfirmationRequestByEmail, RegistrationByEmailRejected, RequestPassRecoveryFromEmail,
    PlatformUserLogout, CruiseControleStateChanged, OnBankIAPInitialized, PreLoading, VersionMatches, FullScreenMode,
    SlomoStateChanged, Drown, ServerApproved, FullScreenSale, CursorEnabled, ChestResult, VIPStateChanged, EastLanguage,
    PlayerResponse, MasterSwitched, InputTypeChanged, BattleUnitControl, BankItemsChanged, BuySmileKitChanged,
    ChangingHangarMap, SubscriberDestroy, Login, OfferClosed, LicenseAccepted, SocialEnableButton, SocialDisableBlock,
    PlatformUserPreLoginned, DailyTasksUpdated, BattleEvent, ClanAction, ClanRefresh, UnitHangarSelectedConfirmed,
    ChatTab, ClanMemberOffer, ClanTutorialComplete, Pinch, NotificationNewEventInHangar, AdvertisingStart,
    AdvertisingSendData, AdsVideoContentReady, AdvertisingShow, AdvertisingShowStat, RefreshAdsWatches,
    BotConditionChanged, ConsumableCoolDownStatusChanged, GlobalMessageBox, GlobalProductionSendData,
    ExchangeConsumable, BuyingBuffs, GoldMine, VisualModuleSelected, WheelsSelected, FinalStageHangarTutor)
}
