#include "game/battle/flow/RoomWatch.h"

#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/multiplayer/Stage.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int longestDelay = 15;   // seconds that a room may be behind its countdown
/// After the countdown, in which the master creates the bots and waits twice for members who hang. It may hang itself.
constexpr int longestPreparation = 75;
}

Routine RoomWatch::WaitForBattle()
{
    m_room = m_rooms->CurrentRoom();
    const int countdown = TimeToClose();
    int left = countdown;
    for (int seconds = 0; m_room == m_rooms->CurrentRoom() && !m_mainData->BattleEnded() && !IsInBattle(); ++seconds)
    {
        left = std::min(left, TimeToClose());
        const int delay = seconds - (countdown - left);
        if (delay >= LongestDelay())
            co_return LookForAnotherRoom("Nobody runs it");
        if (m_matchMaker->IsOneTooManyOfHisClan())
            co_return LookForAnotherRoom("It has no place for his clan");
        co_await Seconds(1);
    }
    if (IsInBattle())
        m_matchMaker->OnBattleBegun();
}

/// Without the master's object there is no clock, and so no end.
bool RoomWatch::IsInBattle() const
{
    return m_battleController->BattleStarted() && m_battleController->CurrentUnit() &&
        FindFirst<IMaster>(Inactive::Skip);
}

/// What the room says, if that can be true.
int RoomWatch::TimeToClose() const
{
    const int longest = m_mainData->TimeToCloseRoom();
    const int left = m_room->Properties().Get(RoomKey::CloseTime).Or(longest);
    return left > 0 ? std::min(left, longest) : longest;
}

int RoomWatch::LongestDelay() const
{
    const bool isClosed = m_room->Properties().Get(RoomKey::Stage) == int(Stage::Battle);
    const bool hasTeam = m_mainData->PlayerListInfo().MyTeam() >= 0;   // which a master gives at once
    return isClosed && hasTeam ? longestPreparation : longestDelay;
}

/// Whatever keeps the player out of a battle counts: somebody may have arranged it, in one room after another.
void RoomWatch::LookForAnotherRoom(const std::string& why)
{
    m_logger->Warning("The player leaves the room '{0}'. {1}", m_room->Name(), why);
    m_matchMaker->AvoidRoom(m_room->Name());
    m_connector->ForcedDisconnect([] {});
    m_ui->Event(Message::LoadMapRequest, {MapType::Battle, m_sceneManager->CurrentMap()->Path()});
}
}
