/*
 * Carries one player of the battle between clients: WriteState packs level, vehicle, team, spawn
 * point and statistics into a list, and ReadState puts them into the receiver's model. A remote
 * human's model is built from the values its object was spawned with, then held back by
 * WaitForSync until it may enter the player list. The own player's model comes from the list info,
 * and a bot's is made from plain arguments. Being listed changes how a streamed team is treated,
 * so the player list controller is asked on each such change.
 */
#include "game/interfaces/multiplayer/PlayerController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/multiplayer/events/ValueShape.h"
#include "game/multiplayer/players/PlayerData.h"
#include "game/multiplayer/players/TeamSelection.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PlayerController)

namespace
{
// WriteState and ReadState both walk this array, so its order and length are part of the state's
// format.
constexpr StatisticParameter streamedStatistics[] = {
    StatisticParameter::Kills, StatisticParameter::Deaths, StatisticParameter::Damage};
// Four leading values and three statistics fill places 0 to 6. A change to either group moves this
// place too.
constexpr size_t hasCarsLeftPlace = 7;   // in the state, after the statistics. Older clients don't send it
}

int PlayerController::ID() const { return m_playerInfo->ID(); }

int PlayerController::Team() const { return m_playerInfo->Team(); }

std::string PlayerController::Name() const { return m_playerInfo->Name(); }

void PlayerController::OnSpawned(int sender, double, engine::SharedView& view)
{
    m_sharedView = view;
    Ref<RoomPlayer> owner = m_rooms->Player(sender);
    m_logger->Verbose("OnPhotonInstantiate {0}", owner ? owner->name : "");
    if (view.IsMine())
    {
        // PlayerListController::OnRoomEntered stores this model before it spawns the object, so
        // Name() below has something to read.
        m_playerInfo = m_mainData->PlayerListInfo().MyPlayer();
        Here().Name = Name();
        return;
    }

    std::optional<PlayerIdentity> identity = PlayerIdentity::FromSpawnValues(view.Values());
    // Only listed players are found here. AddPlayer refuses a duplicate once more at the moment of
    // listing.
    if (!owner || !identity || m_playerListController->GetPlayerController(sender))
    {
        m_logger->Warning("refused: a malformed or second player object of player {0}", sender);
        return Destroy(Here());
    }
    // Id and name come from the room's own record of the sender. They must be set before the model
    // is built, since its constructor enters the statistics under them.
    identity->id = sender;
    identity->name = owner->name;
    m_playerInfo = New<PlayerData>(*m_mainData, *m_battleController, *identity);
    Here().Name = Name();
    RunRoutine(WaitForSync());
}

void PlayerController::CreateBotInfo(
    int id, std::string name, int level, int innerId, std::string country, int clanId, std::string clanName)
{
    // The braces fill PlayerIdentity by position, so its first seven fields must keep this order.
    // Clan image, rank and bonus keep their defaults.
    PlayerIdentity identity{id, std::move(name), level, innerId, std::move(country), clanId, std::move(clanName)};
    identity.isBot = true;
    m_playerInfo = New<PlayerData>(*m_mainData, *m_battleController, identity);
}

/// The master does not wait, since it gives out the teams. That also ends the wait on a client that becomes master.
Routine PlayerController::WaitForSync()
{
    // A client that isn't the master needs both places, because AddPlayer there enters the player
    // with them. A state that still says team -1 therefore doesn't end the wait.
    co_await Until(
        [this] { return m_rooms->IsMaster() || (m_synchronized && Team() >= 0 && m_reservedSpawnPoint >= 0); });
    m_playerListController->AddPlayer(*this);
}

void PlayerController::WriteState(ValueList& out)
{
    if (!m_playerInfo)
        return;
    // The order must match the reads in ReadState. Level 5, vehicle 12, team 1, spawn point 3, 2
    // kills, no deaths, 340 damage and vehicles left travel as {5, 12, 1, 3, 2, 0, 340, true}.
    out = {m_playerInfo->PlayerLevel(), m_playerInfo->CurrentUnitID(), Team(), m_reservedSpawnPoint};
    for (StatisticParameter parameter : streamedStatistics)
        out.push_back(m_playerInfo->GetStatisticItem(parameter, 0));
    out.push_back(m_playerInfo->HasCarsLeft());
}

void PlayerController::ReadState(const ValueList& in)
{
    if (!m_playerInfo)
        return;
    // Checked before anything is changed, so a malformed state leaves the model as it was. The
    // eighth value is left out of the check because it may be missing.
    if (!BeginsWith<int, int, int, int, int, int, int>(in))
        return m_logger->Warning("dropped: a malformed state of player {0}", ID());
    auto next = [value = in.begin()]() mutable { return value++->As<int>(); };
    m_playerInfo->SetPlayerLevel(next());
    m_playerInfo->SetUnit(next());
    int team = next();
    // Stored before the team is taken, since the event for a bot carries this spawn point.
    m_reservedSpawnPoint = next();
    TakeStreamedTeam(team);
    // A state of only seven values counts as no vehicles left.
    if (!m_playerInfo->IsBot())   // whose lives each client counts itself
        m_playerInfo->SetHasCarsLeft(in.size() > hasCarsLeftPlace && in[hasCarsLeftPlace].Or(false));
    m_synchronized = true;
    // The statistics are the last values that next() hands out, so returning here loses nothing
    // else.
    if (!m_battleController->GameStat().Has(ID()))
        return;
    // The stream carries totals, so they replace the old values; adding them would count the same
    // kill again with each state.
    for (StatisticParameter parameter : streamedStatistics)
        m_playerInfo->ChangeStatisticItem(parameter, next(), true);
}

/// A listed human changes teams only on the master's word: the owner's stream lags behind it, and could lie. For a bot
/// the master sends no event, since this stream is its own.
void PlayerController::TakeStreamedTeam(int team)
{
    // The comparison keeps a repeated state from sending the bot's event again.
    if (!NET::IsTeam(team) || team == Team())
        return;
    if (!m_playerListController->GetPlayerController(ID()))
        m_playerInfo->SetTeam(team);
    else if (m_playerInfo->IsBot())
        Dispatcher::SendLocalEvent(
            EventId::PlayerTeamChanged, EventInfo_IIII(ID(), team, Team(), m_reservedSpawnPoint));
}

void PlayerController::StepDestroy()
{
    // A refused object has no model and stops here, so its end doesn't remove the listed player
    // with the same id. For others, the list controller hears the message through the battle
    // controller and calls RemovePlayer.
    if (!m_playerInfo || m_playerInfo->IsMe() || !m_battleController || !m_playerListController)
        return;
    m_battleController->Event(Message::Disconnected, {Name(), Team(), ID(), m_playerListController->BattleStarted()});
}
}
