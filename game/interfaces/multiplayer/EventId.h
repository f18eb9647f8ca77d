#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the event dispatcher delivers. The number also tells how the contents of an event travel, see EventInfo.
/// The comment on a member names its EventInfo; nobody sends a member without one.
// clang-format off
ENGINE_ENUM(EventId,
    AfterHangarInit = 11,   // EventInfo_SimpleEvent
    MainTankAppeared = 12,   // EventInfo_SimpleEvent
    AfterFacebookMainInfoLoaded = 14,   // EventInfo_SimpleEvent
    OnLanguageChange = 17,   // EventInfo_SimpleEvent
    AfterFacebookInitialized = 18,   // EventInfo_SimpleEvent
    ServerDataReceived = 19,   // EventInfo_SimpleEvent
    AfterWebPlatformDefined = 20,   // EventInfo_SimpleEvent
    StartUnitsSpawn = 21,   // EventInfo_SimpleEvent
    GameModeChanged = 25,   // EventInfo_SimpleEvent
    TroubleDisconnect = 28,   // EventInfo_SimpleEvent
    ClanChanged = 36,
    PhotonRoomCustomPropertiesChanged = 47,
    PhotonRoomListReceived = 62,   // EventInfo_SimpleEvent
    PhotonJoinedRoom = 63,   // EventInfo_SimpleEvent
    BeforeReconnecting = 64,
    JoinRoomFailed = 69,   // EventInfo_SimpleEvent
    MasterDisconnectAnswer = 70,
    RoomClose = 71,   // EventInfo_SimpleEvent
    UnitJoinedBattle = 100,   // EventInfo_I: playerId
    TankOutOfTime = 102,   // EventInfo_I: playerId
    TankLeftTheGame = 109,   // EventInfo_I: playerId
    TakeYourTeamId = 111,
    QualityLevelChanged = 118,   // EventInfo_I
    MyTankShots = 119,   // EventInfo_I: ShellType
    NewPlayerConnected = 125,
    PlayerDisconnected = 126,   // EventInfo_I: actor
    VoiceRequired = 128,
    TutorialIndexChanged = 129,
    BattleLessonAccomplished = 130,
    BattleEnd = 131,   // EventInfo_I: EndBattleCause
    BattleStart = 132,   // EventInfo_I: 0
    NormalDisconnectNotice = 133,
    FirstRequestToMaster = 142,
    UnitKilled = 200,   // EventInfo_II: victimId, attackerId
    TeamScoreChanged = 201,   // EventInfo_II: scoreOfTeam0, scoreOfTeam1
    ResetBaseCapturer = 206,
    EngineStateChanged = 209,   // EventInfo_II: playerId, EngineState
    UnitSelected = 210,   // EventInfo_II: playerId, unitId
    CollectBonus = 212,   // EventInfo_II: spawnPointId, playerId
    SpawnBonus = 501,   // EventInfo_III: spawnPointId, delay in milliseconds, buffId
    PhotonDisconnectWithCause = 701,   // EventInfo_S: the cause
    PlayerTeamChanged = 800,   // EventInfo_IIII: playerId, newTeam, oldTeam, spawnPointIndex
    NowImMaster = 900,   // EventInfo_B: true for the room's creator, false for a new master
    MasterSwitched = 901,   // EventInfo_B: whether this client took the role
    MapSelectionAppeared = 909,   // EventInfo_B: whether the selection is shown
    ZoomStateChanged = 910,   // EventInfo_B: isZoomed
    ShellHit = 1300,   // EventInfo_IIIIV: victimId, damage, attackerId, ShellType, point
    ShellStateChanged = 1400,
    TankTakesDamage = 1501,   // EventInfo_U: playerId, damage, attackerId, ShellType, point, bool, [critZones]
    StartBuff = 1502,   // EventInfo_U: targetId, performerId, buffId, level
    StopBuff = 1503,   // EventInfo_U: targetId, buffId
    UseBuffBlocker = 1504,   // EventInfo_U: playerId, buff ids, bool isBlocked
    UnitHealthChanged = 1505,   // EventInfo_U: playerId, attackerId, damage, Vec3 hitPoints, bool isHit
    TargetAimed = 1506,   // EventInfo_U: playerId, targetId, isAimed, isWeaponReady
    RamAddForce = 1507,   // EventInfo_U: playerId, point, direction, force
    StartBurstFireWithPos = 1508,   // EventInfo_U: playerId, ShellType, position, direction
    Manual = 10002,
)
// clang-format on
}
