#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What services say to each other. Content and other players hold members by number, so every value is fixed.
/// CARRIES lists the parameters of a member, see Contract.h. Whoever first sends a member adds it.
// clang-format off
ENGINE_ENUM(Message,
    None = -1,
    Button = 0
        CARRIES(ButtonKey, [ButtonMode], [InputSender], [int index])
        CARRIES(ButtonKey, [ButtonMode], [InputSender], string phrase, [ChatMessage])
        CARRIES(ButtonKey, [InputSender], string text, string cellName, Vec2 cell)
        CARRIES(ButtonKey, [InputSender], SocialPlatform, [bool logsIn]),
    Axis = 1 CARRIES(Axis, float value, InputSender),
    ConsumableUsed = 2 CARRIES(int id, Clamper amount, [float activeTime, float coolDown], ConsumableSlotType, bool isBot),
    Hit = 3 CARRIES(IUnitBehaviour victim, int damage, int attackerId, Vec3 point, Clamper hitPoints, bool isHit, float seconds),
    CaptureBase = 4 CARRIES(int baseId, float progress, bool isClockwise),
    Connected = 5 CARRIES(string name, int team, int playerId),
    Disconnected = 6 CARRIES(string name, int team, int playerId, bool hasBattleStarted),
    Destroy = 7 CARRIES([IUnitBehaviour attacker], IUnitBehaviour victim, int attackersTeam, int attackerId, [string revenge]),
    UnitBattleGot = 8 CARRIES(string playerName, IUnitBattle vehicle, string picture, int team, UnitClass, int unitId),
    Instantiated = 9 CARRIES(),
    Say = 10 CARRIES(ButtonKey, string phrase),
    BattleStarted = 11 CARRIES(),
    ShowWindowSets = 12 CARRIES(),
    StaticInit = 13 CARRIES(int type, Object service),
    ButtonUI = 14 CARRIES(ButtonType, int value),
    ProfileUpdated = 15 CARRIES(int hangarSlots),
    LoadMapProcess = 16 CARRIES([IMapEntity map], float progress) CARRIES(int end),
    LoadMapComplete = 17 CARRIES(IMapEntity map, bool previousWasBattle),
    DataTransferResponse = 18,
    DataTransferCallback = 19,
    MISSING = 20,
    StoreAction = 21
        CARRIES(StoreActionType, StoreItemType, int vehicleId, [vector<Ref<UniversalParams>> items], [bool isAutoBuy])
        CARRIES(StoreActionType, StoreItemType, int vehicleId, int consumableId, int count),
    StoreCallBack = 22
        CARRIES(StoreActionType, StoreItemType, [vector<Ref<UniversalParams>> items], [bool isApplied], [int vehicleId])
        CARRIES(StoreActionType, StoreItemType, ModuleType, int vehicleId)
        CARRIES(DataType, DataKey, StoreItemType),
    CrewTrainingStart = 23,
    DataRequest = 24 CARRIES([DataType], DataKey, ...),
    DataResponse = 25 CARRIES([DataType], DataKey, [bool isSuccess], ...),
    CrewTrainButton = 26,
    CamouflageSelected = 27 CARRIES(int consumableId),
    DecalSelected = 28 CARRIES(int consumableId),
    TranslateAll = 30 CARRIES(),
    UnitHangarSelected = 31 CARRIES(int vehicleId),
    BuyConsumable = 32 CARRIES(int consumableId, int slotId, [int count], ConsumableSlotType),
    Page = 33 CARRIES(VNPage page, VNPage previous, ...),
    BalanceChanged = 34 CARRIES(),
    ConsumableBought = 35 CARRIES(vector<Ref<IUIConsumable>> items, bool isSuccess),
    ConsumableInstall = 36 CARRIES(int consumableId, int count),
    UnitBattleDestroyed = 37 CARRIES(IUnitBehaviour unit) CARRIES(int playerId, int unitId),
    DataInited = 38 CARRIES(bool isFirst),
    DataUpdated = 39,
    WindowClosed = 40 CARRIES(KELWindow, [KELController]),
    Debug = 41 CARRIES(int kind, string text, [SceneObject about], vector<string> stack),
    Cheat = 42 CARRIES(Cheat, float value, [string text]),
    ConsumableUse = 43,
    BuyUnit = 44 CARRIES(int vehicleId, [bool opensTree]),
    UnitBought = 45 CARRIES(IUnitHangar vehicle),
    ChangeStage = 46,
    ToHangar = 47 CARRIES([OrderedMap<int,Ref<PlayerStat>> byPlayerId]),
    CrewUpdated = 48,
    PlayerTeamChanged = 49 CARRIES(int playerId, int newTeam, int oldTeam),
    UnitBattleSelected = 50 CARRIES(int vehicleId),
    PlayerConnected = 51 CARRIES(PlayerController newcomer, vector<Ref<IUIPlayer>> players),
    PlayerDisconnected = 52,
    UnitLoaded = 53 CARRIES(int playerId, IUnitBehaviour unit),
    WeaponUsed = 54 CARRIES(),
    UnitBattleCreated = 55 CARRIES(IUnitBehaviour unit),
    BuyModule = 56 CARRIES(ModuleType),
    ModuleTypeSelected = 58 CARRIES(int index, ModuleType, [vector<Ref<IUIParameter>> parameters]),
    ShopTab = 59 CARRIES(ConsumableSlotType, [bool isFirst]),
    ChangeZoomState = 60,
    BuySlot = 61 CARRIES(),
    ModuleBought = 62 CARRIES(int vehicleId, IUIModule module, bool isBoosted, bool hasStarted),
    MoveStateChange = 63 CARRIES(int direction, bool isBraking),
    SlotBought = 64 CARRIES(),
    MatchMakerUpdate = 65 CARRIES(OrderedMap<UnitClass,int> waiting, int averageWait),
    StatisticUpdate = 66
        CARRIES(StatisticParameter, float value, [int buffId])
        CARRIES(StatisticParameter, int experience)
        CARRIES(StatisticParameter, float shots, int consumableId, int damage)
        CARRIES(StatisticParameter, int victimsUnitId, int damage, float kills)
        CARRIES(StatisticParameter, int victimsUnitId, float damage, int consumableId, int victimsId,
            vector<Setting> debuffs),
    BattleResult = 67 CARRIES(),
    TaskUpdate = 69 CARRIES(int slot),
    TaskUpdateButton = 70,
    LoadMapRequest = 72
        CARRIES(MapType, [string scene])
        CARRIES(string scene, [int mapId]),
    CapturedBase = 73 CARRIES(int team, int buffId),
    MessageBox = 74
        CARRIES(MessageBoxType, string title, string text, string ok, [string cancel], [CurrencyValue price])
        CARRIES(MessageBoxType, string title, string text, string ok, string cancel, Currency, [IUnitHangar sold]),
    MessageBoxResult = 75 CARRIES(MessageBoxType, bool isAccepted, [DonationType missing]),
    CameraChangedPoint = 77,
    CameraStateSwitched = 78 CARRIES(bool isZoomed),
    AddIndicator = 79 CARRIES(IIndicator, vector<KELWindow> windows),
    RemoveIndicator = 80 CARRIES([IIndicator], vector<KELWindow> windows),
    StatisticsCalculated = 81 CARRIES(BattleResult, vector<Ref<IStatisticItem>> items, IUIBattleResult summary),
    ScoreUpdate = 82 CARRIES(int scoreOfTeam0, int scoreOfTeam1),
    LayoutRequest = 83 CARRIES(VNPage, ...) CARRIES(KELWindow, ...),
    QuitToHangar = 84 CARRIES(),
    Input = 85 CARRIES(ButtonKey),
    CeaseUI = 86 CARRIES(bool isCeased),
    LockUI = 87 CARRIES(bool isLocked),
    EffectRequest = 88 CARRIES([SoundRequestType], EffectTarget, [bool plays, bool setsParent], [int buffId]),
    EnableCursor = 89 CARRIES(bool isEnabled),
    ServerDataReceived = 90
        CARRIES(ServerDataType, Json slots, UnitsDB::UnitsDB, Json dailyBonus, CurrencyValue socialReward)
        CARRIES(ServerDataType, int firstSlots, vector<Ref<CurrencyValue>> slotPrices)
        CARRIES(ServerDataType, vector<Ref<IUIDailyBonus>> days)
        CARRIES(ServerDataType, CurrencyValue socialReward)
        CARRIES(ServerDataType, Json vehicles, [Json weeklyAwards], int bonusDay, bool isBonusTaken, int vehicleId, int side)
        CARRIES(ServerDataType, Json notifications),
    SoundRequestUI = 91 CARRIES(int soundId, [bool isStop]),
    TutorialTask = 92
        CARRIES(int stepId, int elementId, string coachLine, string task, string panel, float seconds, bool isDark,
            bool isLasting, TaskState)
        CARRIES(int stepId, int elementId, TaskState),
    SettingsChanged = 93
        CARRIES(GameSettingsParameter, [UnitMarkerType], [bool isOn])
        CARRIES(GameSettingsParameter, int value)
        CARRIES(GameSettingsParameter, float value),
    SettingsUpdate = 94 CARRIES(),
    ChatMessage = 95
        CARRIES(string name, string icon, string text, int team, [IIndicator speaker], [Vec2 cell], ChatMessage,
            bool isMyTeam)
        CARRIES(ButtonKey, VoiceEventKey),
    SideSelected = 96,
    DeBuff = 97 CARRIES(BattleBuff, bool hasBegun, [bool wasActiveAlready]),
    ConsumableDeath = 98 CARRIES(int id, vector<Ref<IUIConsumable>> items),
    TutorialComplete = 99 CARRIES(),
    TutorialStepComplete = 100 CARRIES(int tutorialId),
    Timeout = 101 CARRIES(),
    PrepareToEndBattle = 102 CARRIES(BattleResult, bool isCaptured, OrderedMap<int,Ref<PlayerStat>> byPlayerId),
    CameraFocus = 103 CARRIES(SceneObject lookTarget, SceneObject moveTarget, float timer, float delay, float focusSpeed),
    ChangeNick = 104 CARRIES(CurrencyValue price, string name),
    UISettingChange = 105
        CARRIES(SettingsTab, GameSettingsParameter, [bool isOn])
        CARRIES(SettingsTab, GameSettingsParameter, int value)
        CARRIES(SettingsTab, GameSettingsParameter, float value)
        CARRIES(SettingsTab, GameSettingsParameter, string text),
    NickChanged = 106 CARRIES(),
    CamouflageType = 107 CARRIES(int kind),
    MiniMapClick = 108,
    LayoutComplete = 109 CARRIES(VNPage),
    AnyKeyPressed = 110 CARRIES(),
    WindowAppeared = 111 CARRIES(KELWindow),
    WindowInited = 112 CARRIES(KELWindow),
    WndActivatedAlpha = 113 CARRIES(KELWindow, bool isEnabled),
    EnableButton = 114 CARRIES(ButtonKey, bool isAllowed),
    EnableAxis = 115 CARRIES(Axis, bool isAllowed),
    TankTreePreview = 116 CARRIES(bool isShown, [int vehicleId]),
    HPChanged = 117 CARRIES(IHPSystem sender, int delta, int attackerId, Clamper hitPoints, bool isHit, float cameraShakeSeconds),
    ServerPicked = 118 CARRIES(int region, bool isFromSettings),
    SoundRequest = 119 CARRIES(SoundRequestType, SoundContinuousType, float volume) CARRIES(EffectTarget engine, float idleShare),
    Death = 120 CARRIES(int attackerId),
    WindowOpened = 121 CARRIES(KELWindow, [KELController]),
    NotificationUpdate = 122 CARRIES(INotification),
    BattleLayoutInited = 123 CARRIES(),
    Notification = 124 CARRIES(NotificationType, NotificationState, [bool isBoosted, bool hasJustStarted, int vehicleId]),
    BattleCentralNotification = 125 CARRIES(TypeEventBattleCentralNotification, [string name]),
    UnitAimed = 126 CARRIES(bool isMarked),
    LanguageChanged = 127 CARRIES(),
    PlatformUserLoginned = 128 CARRIES(),
    PlatformReportLeaderboardScore = 129,
    PlatformScreenshotPost = 130 CARRIES(KELWindow),
    PlatformReportAchievement = 131,
    PlatformShowMyAchievments = 132 CARRIES(),
    BankBuyProductId = 133 CARRIES(string productId),
    PlatformInitializationFinished = 134,
    PlatformRegister = 135 CARRIES(TypeExternalPlatform, string address, string password),
    PlatformLogin = 136 CARRIES(TypeExternalPlatform, [string address, string password]),
    PlatformShowMyLeaderboard = 137 CARRIES(),
    ObjectCrashed = 138 CARRIES(),
    IncomingChatMessage = 139 CARRIES(ChatTab, vector<Ref<IUIChatItem>> lines),
    OutgoingChatMessage = 140 CARRIES(string text, [int stickerId]),
    LoadMapResponse = 141 CARRIES(IMapEntity map),
    VoiceRequest = 142 CARRIES(VoiceEventKey),
    SteerStateChange = 143 CARRIES(int direction, float speedShare),
    TutorialRequest = 144 CARRIES(),
    BuyStickerKit = 145 CARRIES(int kitId),
    StatisticsRedirect = 146 CARRIES(IStatisticItem),
    PlayerActionRequest = 147
        CARRIES(PlayerActionRequest, [int playerOrClanId])
        CARRIES(PlayerActionRequest, int isPutOff, int stars)
        CARRIES(PlayerActionRequest, string invitationId)
        CARRIES(PlayerActionRequest, GameItem),
    NotificationResult = 148 CARRIES(int buttonIndex, IUINotification),
    OnSpectate = 149 CARRIES(IUnitBehaviour unit),
    SetAimer = 150 CARRIES([ISight]),
    SetAimed = 151,
    SentConfirmationRequestByEmail = 152 CARRIES(),
    RegistrationByEmailRejected = 153 CARRIES(),
    RequestPassRecoveryFromEmail = 154 CARRIES(TypeExternalPlatform, string address),
    PlatformUserLogout = 155 CARRIES(),
    CruiseControleStateChanged = 156 CARRIES(bool isOn),
    OnBankIAPInitialized = 157 CARRIES(),
    PreLoading = 158 CARRIES(bool isDone, float progress) CARRIES(string progressText, float progress),
    VersionMatches = 159 CARRIES(bool matches),
    FullScreenMode = 160 CARRIES(bool isOn),
    SlomoStateChanged = 161 CARRIES(SlomoState),
    Drown = 162 CARRIES(IUnitBehaviour victim, int victimsTeam),
    ServerApproved = 163 CARRIES(string url),
    FullScreenSale = 164 CARRIES(vector<Ref<IUIFullScreenSale>> sales),
    CursorEnabled = 165 CARRIES(bool isVisible, bool isLocked),
    ChestResult = 166,
    VIPStateChanged = 167 CARRIES(),
    EastLanguage = 168 CARRIES(bool isEast),
    PlayerResponse = 169 CARRIES(PlayerActionRequest, int playerId),
    MasterSwitched = 170 CARRIES(OrderedMap<string,int> factors, int score, string cause),
    InputTypeChanged = 171 CARRIES(ControlsType),
    BattleUnitControl = 172 CARRIES(bool isEnabled),
    BankItemsChanged = 173 CARRIES(),
    BuySmileKitChanged = 174 CARRIES(),
    ChangingHangarMap = 175 CARRIES(),
    SubscriberDestroy = 176 CARRIES(ISubscriber),
    Login = 177 CARRIES(),
    OfferClosed = 178 CARRIES(),
    LicenseAccepted = 179 CARRIES(),
    SocialEnableButton = 180 CARRIES(),
    SocialDisableBlock = 181 CARRIES(),
    PlatformUserPreLoginned = 182 CARRIES(),
    DailyTasksUpdated = 183 CARRIES(),
    BattleEvent = 184 CARRIES(IBattleEvent),
    ClanAction = 185
        CARRIES(ClanAction, [int id])
        CARRIES(ClanAction, bool isBonus, int id)
        CARRIES(ClanAction, float fee)
        CARRIES(ClanAction, vector<Ref<CurrencyValue>> gifts)
        CARRIES(ClanAction, vector<int> playerIds)
        CARRIES(ClanAction, Json notification),
    ClanRefresh = 186 CARRIES([IUIClan shown]),
    UnitHangarSelectedConfirmed = 187 CARRIES(int vehicleId),
    ChatTab = 188 CARRIES(ChatTab),
    ClanMemberOffer = 189 CARRIES(vector<Ref<IUIClanMember>> members),
    ClanTutorialComplete = 190 CARRIES(int tab),
    Pinch = 191 CARRIES(float zoom, InputSender),
    NotificationNewEventInHangar = 192 CARRIES(int count, KELWindow),
    AdvertisingStart = 193 CARRIES(bool start),
    AdvertisingSendData = 194 CARRIES(RewardData, int vehicleId),
    AdsVideoContentReady = 195 CARRIES(KELParams),
    AdvertisingShow = 196 CARRIES(bool isShown, int rewardIndex, RewardData),
    AdvertisingShowStat = 197 CARRIES(KELParams) CARRIES(AdvertisingSwowStatus),
    RefreshAdsWatches = 198 CARRIES(int watches),
    BotConditionChanged = 199 CARRIES(int conditionId, int botId, bool status),
    ConsumableCoolDownStatusChanged = 200 CARRIES(int consumableId, int playerId, bool isCoolingDown),
    GlobalMessageBox = 201 CARRIES(Productions, int purpose),
    GlobalProductionSendData = 202 CARRIES(GlobalMapTypeProduct, GlobalMapTypeButton, int id, [int vehicleId], DataKey),
    ExchangeConsumable = 203 CARRIES(long start, int productionId, GlobalMapTypeButton),
    BuyingBuffs = 204 CARRIES(long coolDown, long end, int productionId, GlobalMapTypeButton),
    GoldMine = 205 CARRIES(GlobalMapTypeButton, int productionId, long end, long lastCollection, [long start]),
    VisualModuleSelected = 206 CARRIES(int consumableId),
    WheelsSelected = 207 CARRIES(int consumableId),
    FinalStageHangarTutor = 208 CARRIES(),
)
// clang-format on
}
