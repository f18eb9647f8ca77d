#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the event dispatcher delivers. The number also tells how the contents of an event travel, see EventInfo.
/// The comment on a member names its EventInfo. Whoever first sends a member fills it in.
// clang-format off
ENGINE_ENUM(EventId,
    AfterHangarInit = 11,   // EventInfo_SimpleEvent
    MainTankAppeared = 12,
    AfterFacebookMainInfoLoaded = 14,
    OnLanguageChange = 17,   // EventInfo_SimpleEvent
    AfterFacebookInitialized = 18,
    ServerDataReceived = 19,   // EventInfo_SimpleEvent
    AfterWebPlatformDefined = 20,   // EventInfo_SimpleEvent
    StartUnitsSpawn = 21,
    GameModeChanged = 25,   // EventInfo_SimpleEvent
    TroubleDisconnect = 28,
    ClanChanged = 36,
    PhotonRoomCustomPropertiesChanged = 47,
    PhotonRoomListReceived = 62,
    PhotonJoinedRoom = 63,
    BeforeReconnecting = 64,
    JoinRoomFailed = 69,
    MasterDisconnectAnswer = 70,
    RoomClose = 71,
    UnitJoinedBattle = 100,
    TankOutOfTime = 102,
    TankLeftTheGame = 109,
    TakeYourTeamId = 111,
    QualityLevelChanged = 118,   // EventInfo_I
    MyTankShots = 119,
    NewPlayerConnected = 125,
    PlayerDisconnected = 126,
    VoiceRequired = 128,
    TutorialIndexChanged = 129,
    BattleLessonAccomplished = 130,
    BattleEnd = 131,
    BattleStart = 132,
    NormalDisconnectNotice = 133,
    FirstRequestToMaster = 142,
    UnitKilled = 200,
    TeamScoreChanged = 201,
    ResetBaseCapturer = 206,
    EngineStateChanged = 209,
    UnitSelected = 210,
    CollectBonus = 212,
    SpawnBonus = 501,
    PhotonDisconnectWithCause = 701,
    PlayerTeamChanged = 800,
    NowImMaster = 900,
    MasterSwitched = 901,
    MapSelectionAppeared = 909,   // EventInfo_B: whether the selection is shown
    ZoomStateChanged = 910,
    ShellHit = 1300,
    ShellStateChanged = 1400,
    TankTakesDamage = 1501,
    StartBuff = 1502,
    StopBuff = 1503,
    UseBuffBlocker = 1504,
    UnitHealthChanged = 1505,
    TargetAimed = 1506,
    RamAddForce = 1507,
    StartBurstFireWithPos = 1508,
    Manual = 10002,
)
// clang-format on
}
