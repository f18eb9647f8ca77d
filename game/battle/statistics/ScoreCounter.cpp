/*
 * Adds up the damage dealt by each team and reports the two totals to the game controller. Health
 * changes reach OnUnitHealthChanged, but only the master adds them; it then sends both totals,
 * which the others take over in OnTeamScoreChanged. The static functions find the scene's counter
 * through a global reference that StepCreate sets, so other code can ask for the winner without
 * holding the component.
 */
#include "game/battle/statistics/ScoreCounter.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ScoreCounter)

namespace
{
Global<Ref<ScoreCounter>> sceneScoreCounter;
}

int ScoreCounter::GetWinnerTeam()
{
    if (ScoreOf(0) == ScoreOf(1))
        return NoWinner;
    return ScoreOf(0) > ScoreOf(1) ? 0 : 1;
}

int ScoreCounter::ScoreOf(int team)
{
    const Ref<ScoreCounter>& counter = *sceneScoreCounter;
    // The team is checked first because Score uses at(), which throws for an index other than 0
    // and 1.
    return counter && (team == 0 || team == 1) ? counter->Score(team) : 0;
}

void ScoreCounter::StepCreate() { sceneScoreCounter = Ref(*this); }

void ScoreCounter::StepStart()
{
    Dispatcher::Subscribe(EventId::TeamScoreChanged, Bind<&ScoreCounter::OnTeamScoreChanged>(this));
    Dispatcher::Subscribe(EventId::UnitHealthChanged, Bind<&ScoreCounter::OnUnitHealthChanged>(this));
    Dispatcher::Subscribe(EventId::UnitJoinedBattle, Bind<&ScoreCounter::OnUnitJoinedBattle>(this));
}

void ScoreCounter::StepDestroy()
{
    // Mirrors StepStart: each subscription made there needs its counterpart here, with the same
    // event and method.
    Dispatcher::Unsubscribe(EventId::TeamScoreChanged, Bind<&ScoreCounter::OnTeamScoreChanged>(this));
    Dispatcher::Unsubscribe(EventId::UnitHealthChanged, Bind<&ScoreCounter::OnUnitHealthChanged>(this));
    Dispatcher::Unsubscribe(EventId::UnitJoinedBattle, Bind<&ScoreCounter::OnUnitJoinedBattle>(this));
}

void ScoreCounter::OnUnitHealthChanged(EventId, const EventInfo& info)
{
    const auto& change = info.As<EventInfo_U>();
    int victimId = change.Item(0).As<int>();
    int performerId = change.Item(1).As<int>();
    int damage = change.Item(2).As<int>();
    // Damage without a performer, damage to oneself and negative amounts do not score.
    if (performerId < 0 || performerId == victimId || damage < 0)
        return;
    Ref<IUIPlayer> performer = m_mainData->PlayerListInfo().GetPlayer(performerId);
    if (!performer)
        return Log::Error("[ScoreCounter] performer == NULL, id: " + std::to_string(performerId));
    // If every client counted as well, its own sum would compete with the totals that the master
    // sends.
    if (!m_rooms->IsMaster())
        return;
    if (performer->Team() < 0)
        return Log::Error("[ScoreCounter] teamID: " + std::to_string(performer->Team()));

    int& score = m_scoreByTeams.at(performer->Team());
    // Adding in double keeps the sum from overflowing int before Cut.
    score = Cut(double(score) + damage);
    // Totals are sent, not the single hit: at 300:120 a hit of 80 by team 1 sends 300:200. The
    // master announces its own score directly below, as this message is for the others.
    Dispatcher::Send(EventId::TeamScoreChanged, EventInfo_II(Score(0), Score(1)), EventTargetType::ToOthers);
    AnnounceScore();
}

void ScoreCounter::OnTeamScoreChanged(EventId, const EventInfo& info)
{
    m_scoreByTeams = {info.As<EventInfo_II>().int1, info.As<EventInfo_II>().int2};
    AnnounceScore();
}

void ScoreCounter::OnUnitJoinedBattle(EventId, const EventInfo& info)
{
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    // Other players' arrivals are ignored; the own one brings the current score to the interface.
    if (me && me->ID() == info.As<EventInfo_I>().int1)
        AnnounceScore();
}

void ScoreCounter::AnnounceScore() { m_gameController->Event(Message::ScoreUpdate, {Score(0), Score(1)}); }
}
