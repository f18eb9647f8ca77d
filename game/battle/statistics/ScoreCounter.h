#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IGameController;
class IMainData;
enum class EventId : int;

/// A team's score is the damage that its players have dealt. The master counts it and tells the others.
class ScoreCounter final : public engine::Component
{
public:
    static constexpr int NoWinner = -1;

    /// The team with the higher score. NoWinner at equal scores and outside a battle.
    static int GetWinnerTeam();
    static int ScoreOf(int team);   // 0 outside a battle, and without a team
    int Score(int team) const { return m_scoreByTeams.at(team); }

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OnUnitHealthChanged(EventId id, const EventInfo& info);
    void OnTeamScoreChanged(EventId id, const EventInfo& info);
    void OnUnitJoinedBattle(EventId id, const EventInfo& info);
    void AnnounceScore();

    std::array<int, 2> m_scoreByTeams = {};

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
