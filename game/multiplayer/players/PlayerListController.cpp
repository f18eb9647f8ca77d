/*
 * Creates the own player when the room is entered, takes in the others as their objects become
 * ready, and drops them when they leave. Messages from other controllers arrive through Reaction
 * and network events through Dispatcher, and both lead to the same few methods. Players are kept
 * by id in m_listed and also in the shared m_playerListInfo, so joining and leaving must touch
 * both. On the master, a new player also gets a team, sets off the readiness check and updates the
 * room's clan list.
 */
#include "game/multiplayer/players/PlayerListController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/multiplayer/players/PlayerData.h"

using namespace engine;

namespace KV::NET
{
ENGINE_CLASS(PlayerListController)

void PlayerListController::Fields(FieldList& fields)
{
    RtmSenderBase::Fields(fields);
    fields("playerTemplateName", m_playerTemplateName)("longestWaitForMembers", m_longestWaitForMembers);
}

// Lets code without injection find this controller, as PlayerData::IsMyKiller does.
void PlayerListController::SaveInstance() { StaticContainer::Set(StaticType(), *this); }

void PlayerListController::DeleteInstance() { StaticContainer::Set(StaticType(), nullptr); }

void PlayerListController::StepCreate()
{
    RtmSenderBase::StepCreate();
    SaveInstance();
    // Before the start steps, in which others may already ask for teams and players
    m_playerListInfo = m_mainData->PlayerListInfo();
    m_playerListInfo->ResetData();
    // Both teams exist from the start, though empty, under their numbers 0 and 1.
    m_playerListInfo->SetTeams({{0, {}}, {1, {}}});
}

std::vector<Ref<ISender>> PlayerListController::HeardSenders() const
{
    // StepStart and StepDestroy share this list, so a sender added here is both subscribed to and
    // released.
    return {m_gameController.TheRef(), m_battleController.TheRef(), m_gameManager.TheRef(), m_teamManager.TheRef(),
        m_taskManager.TheRef(), m_ui.TheRef()};
}

void PlayerListController::StepStart()
{
    // These two go the other way: the UI and the spawn points listen to this controller.
    AddSubscriber(*m_ui);
    AddSubscriber(*m_spawnPoints);
    for (const Ref<ISender>& sender : HeardSenders())
        sender->AddSubscriber(*this);
    Dispatcher::Subscribe(EventId::UnitSelected, Bind<&PlayerListController::OnUnitSelect>(this));
    Dispatcher::Subscribe(EventId::StartUnitsSpawn, Bind<&PlayerListController::OnUnitsSpawnStart>(this));
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&PlayerListController::OnBattleStart>(this));
    Dispatcher::Subscribe(EventId::PlayerTeamChanged, Bind<&PlayerListController::OnPlayerTeamChange>(this));
    Dispatcher::Subscribe(EventId::PlayerDisconnected, Bind<&PlayerListController::OnPlayerDisconnected>(this));
    m_tutorCompleted = m_profile->BattleTutorialCompleted();
}

void PlayerListController::StepDestroy()
{
    // At the end of a scene a sender may be gone before this object, hence the check that
    // StepStart doesn't make.
    for (const Ref<ISender>& sender : HeardSenders())
        if (sender)
            sender->RemoveSubscriber(*this);
    // Must mirror the subscriptions in StepStart pair by pair. One left over could make the
    // Dispatcher call into a destroyed controller.
    Dispatcher::Unsubscribe(EventId::UnitSelected, Bind<&PlayerListController::OnUnitSelect>(this));
    Dispatcher::Unsubscribe(EventId::StartUnitsSpawn, Bind<&PlayerListController::OnUnitsSpawnStart>(this));
    Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&PlayerListController::OnBattleStart>(this));
    Dispatcher::Unsubscribe(EventId::PlayerTeamChanged, Bind<&PlayerListController::OnPlayerTeamChange>(this));
    Dispatcher::Unsubscribe(EventId::PlayerDisconnected, Bind<&PlayerListController::OnPlayerDisconnected>(this));
    DeleteInstance();
    RtmSenderBase::StepDestroy();
}

void PlayerListController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Disconnected:
        // Picked by name, since PlayerController sends both the team and the player id as ints,
        // and the type alone wouldn't tell them apart.
        return RemovePlayer(PickByName<Message::Disconnected, int>(parameters, "playerId"));
    case Message::Destroy:
        return TrackMyKiller(parameters);
    // Both mark a moment at which the own totals are copied into the model that gets streamed.
    case Message::UnitBattleDestroyed:
    case Message::UnitBattleCreated:
        return RefreshMyStat();
    case Message::UnitBattleSelected:
        return ChooseUnit(PickByValue<int>(parameters));
    default:
        return;
    }
}

int PlayerListController::MyPlayerID() const { return m_me ? m_me->ID() : -1; }

void PlayerListController::OnRoomEntered()
{
    m_logger->Log("OnJoinedRoom");
    // Entering a room again must not spawn a second object for the same player.
    if (m_myPlayerController)
        return;
    PlayerIdentity identity = MyIdentity();
    // Model first, then the list info, then the spawn: OnSpawned takes the own player's model from
    // the list info.
    m_me = New<PlayerData>(*m_mainData, *m_battleController, identity);
    m_playerListInfo->SetMyPlayer(m_me);

    m_logger->Log("PlayerController create!");
    std::string path = Format("{0}/{1}", GameData::CurInterface(), m_playerTemplateName);
    // The other clients rebuild the identity from these values with FromSpawnValues and add id and
    // name from the room.
    m_myPlayerController = m_rooms->Spawn(path, {}, {}, Owner::Me, identity.ToSpawnValues())->Get<PlayerController>();
    m_myPlayerController->SetPlayerData(m_me);
    // The own player is listed at once, without the wait that remote players go through.
    AddPlayer(*m_myPlayerController);
    // Applied only now, so that the choice meets a player who is already listed.
    if (m_earlyChoice)
        ChooseUnit(*m_earlyChoice);
}

PlayerIdentity PlayerListController::MyIdentity() const
{
    PlayerIdentity me{
        .id = m_rooms->Me().actor,
        .name = m_rooms->Me().name,
        .level = m_profile->LevelCalculator().Level(),
        .innerId = m_profile->ID(),
        .country = m_profile->CountryCode(),
        .isMe = true,
    };
    Ref<Clan> clan = m_profile->Clan();
    // Without a clan the id stays -1 and the name empty, which is what HasClan tests.
    if (!clan)
        return me;
    me.clanId = clan->ID();
    me.clanName = clan->Name();
    me.clanImage = clan->Image();
    if (Ref<IUIClanMember> member = clan->GetMember(m_profile->ID()))
        me.clanRank = member->Rank();
    me.TakeBonusOf(*clan);
    return me;
}

// Lists a player on this client. The master gives out a team; other clients enter a remote player
// at the place it already has. The own player on a client that isn't the master takes neither
// branch and waits for the master's word.
void PlayerListController::AddPlayer(PlayerController& controller)
{
    Ref<IUIPlayer> player = controller.PlayerInfo();
    // The insertion itself is the test for duplicates, so a refused player has changed nothing
    // yet.
    if (!m_listed.Add(player->ID(), {player, controller}))
        return m_logger->Warning("refused: a second player object of player {0}", player->ID());
    IPlayerListInfo::Players& players = m_playerListInfo->PlayersData();
    players.push_back(player);

    if (m_rooms->IsMaster())
    {
        AssignTeam(*player, noTeam);
        StartReadinessCheck();
        ListClans();
    }
    else if (player->Team() >= 0 && !player->IsMe())
    {
        // Takes the early place out of the map, so it is used once. If the master said team 1,
        // spawn point 4 and the player's own stream still says team 0, spawn point 2, the player
        // enters team 1 at point 4.
        const auto early = m_earlyPlaces.extract(player->ID());
        const auto [team, spawnPoint] =
            early ? early.mapped() : std::pair(player->Team(), controller.ReservedSpawnPoint());
        // The old team is noTeam although the model may already have one, because the player isn't
        // in a team list yet. Nobody else is told, since each client does this for itself.
        ChangeTeam(*player, team, noTeam, spawnPoint, Tell::OnlyHere);
    }

    // The vehicle may have been chosen before the player was listed, so the choice is handled now.
    if (player->CurrentUnitID() >= 0)
        UnitSelected(*player, player->CurrentUnitID());
    RefreshMyStat();
    // Sent after the steps above, so listeners find the player already in the list.
    Event(Message::PlayerConnected, {&controller, players});
    Event(Message::Connected, {player->Name(), player->Team(), player->ID()});
    m_logger->Log("AddPlayer: {0}, id: {1}, team: {2}, unit: {3}, total: {4}", player->Name(), player->ID(),
        player->Team(), player->CurrentUnitID(), int(players.size()));
}

void PlayerListController::RemovePlayer(int playerID)
{
    Ref<IUIPlayer> player = m_listed.Get(playerID).player;
    // A departure can be reported both by the player's object and by the network event. In the
    // lobby the second report finds no entry and ends here.
    if (!player)
        return;
    // Once the battle runs, this mark is all that changes: the player stays in the list and in its
    // team.
    player->SetIsLeave(true);
    if (m_battleStarted)
        return;
    m_listed.Remove(playerID);
    // Otherwise someone who has left would still count among those who have chosen a vehicle.
    m_waiting.erase(playerID);
    std::erase(m_playerListInfo->PlayersData(), player);
    LeaveTeams(player);
    m_logger->Log("{0} disconnected, {1}, count: {2}", player->Name(), player->Team(),
        int(GetTeams().Get(player->Team()).size()));
}

void PlayerListController::OnPlayerDisconnected(EventId, const EventInfo& info)
{
    if (!info.Is<EventInfo_I>())
        return;
    RemovePlayer(info.As<EventInfo_I>().int1);
    ListClans();
}

/// In the lobby, since a room takes only a few members of each clan.
void PlayerListController::ListClans() const
{
    if (!m_rooms->IsMaster())
        return;
    // One entry for each human, repeats included, so that members can be counted. Two players of
    // clan 7 and one without a clan give {7, 7, -1}.
    std::vector<int> clans;
    for (const Ref<IUIPlayer>& player : m_playerListInfo->PlayersData())
        if (!player->IsBot())
            clans.push_back(player->ClanID());
    // Compared first, so that an unchanged list causes no update of the room.
    if (Ref<Room> room = m_rooms->CurrentRoom(); room->Properties().Get(RoomKey::Clans) != Value(clans))
        room->SetProperties({{RoomKey::Clans, clans}});
}

void PlayerListController::OnMasterSwitched(EventId, const EventInfo&)
{
    if (!m_rooms->IsMaster())
        return;
    if (m_me && m_playerListInfo->MyTeam() < 0)   // the last master left before it gave this player a team
        AssignTeam(*m_me, noTeam);
    // AddPlayer starts this check only on the master, so whoever takes over the role must start it
    // too.
    StartReadinessCheck();
    ListClans();
}

void PlayerListController::TrackMyKiller(const Params& parameters)
{
    // By position, since a missing attacker must not make the victim the first vehicle
    Ref<IUnitBehaviour> victim = parameters.at(1).HeldObject().As<IUnitBehaviour>();
    // Only the loss of the own vehicle sets a killer.
    if (victim && victim->IsMine())
        m_myKillerID = PickByName<Message::Destroy, int>(parameters, "attackerId");
    // Comes after the assignment above, so a message with "Revenge" ends without a killer even if
    // one was just set.
    if (PickByValue<std::string>(parameters) == "Revenge")
        m_myKillerID = -1;
}

bool PlayerListController::AreFriends(int player1, int player2) const
{
    // Holds even for an id that isn't listed; two different ids must both be listed to be friends.
    if (player1 == player2)
        return true;
    const Listed* first = m_listed.Find(player1);
    const Listed* second = m_listed.Find(player2);
    if (!first || !second)
        return false;
    switch (GameData::Mode())
    {
    case GameMode::Team:
        return first->player->Team() == second->player->Team();
    case GameMode::Deathmatch:
        // HasClan is needed because players without a clan share the id -1 and would otherwise all
        // be friends.
        return first->player->HasClan() && first->player->ClanID() == second->player->ClanID();
    default:
        return false;
    }
}

void PlayerListController::DisconnectFor(const std::string& cause)
{
    Http::Manager::ReportStats("battle", "disconnect", {{"cause", cause}});
    // The event stays on this client, since it concerns only its own connection.
    Dispatcher::Send(EventId::PhotonDisconnectWithCause, EventInfo_S(cause), EventTargetType::Local);
}

void PlayerListController::RefreshMyStat()
{
    if (!m_me || !m_statistics)
        return;
    // These are the three parameters that PlayerController streams. They are totals, so they
    // replace the model's values, and a missing one leaves its value alone.
    for (auto parameter : {StatisticParameter::Kills, StatisticParameter::Deaths, StatisticParameter::Damage})
        if (Ref<IStatisticItem> item = m_statistics->GetStatByParameter(parameter))
            m_me->ChangeStatisticItem(parameter, Cut(item->Value()), true);
}
}
