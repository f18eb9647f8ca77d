#pragma once

#include "game/bots/ai/PeriodicTask.h"
#include "game/bots/states/BotState.h"

// The states in which a bot drives towards an enemy or away from one.

namespace KV
{
/// Base of attack and retreat: both end when the enemy is farther away than the bot's TargetLeaveDistance.
class EngagedState : public BotState
{
public:
    explicit EngagedState(BotBehaviour& behaviour);

protected:
    PeriodicTask m_checkCurrentTargetLostTask;

private:
    void TargetLostCheck();
};

/// Chases one enemy, heading in turn for a point ahead of it and for the enemy itself.
class AttackState final : public EngagedState
{
public:
    using EngagedState::EngagedState;

    BotStateType StateType() const override { return BotStateType::Attack; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override { Pursue(target); }

    bool m_useApproachPoint = false;
};

/// Flees from one enemy, a few metres at a time.
class RetreatState final : public EngagedState
{
public:
    static constexpr float ESCAPE_AREA_SIZE = 3;
    static constexpr float ESCAPE_VECTOR_MULT = 5;
    static constexpr int FIND_TARGET_TRIES_COUNT = 3;
    using EngagedState::EngagedState;

    BotStateType StateType() const override { return BotStateType::Retreat; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;
    void FindSuitableState() override;
    engine::Vec3 FindPoint();
};

/// Hunts the nearest enemy at any distance, then the next. It ignores every request.
class AgressiveState final : public BotState
{
public:
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::Agressive; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override { return Answer::Ignore; }
    void OnEnter(engine::Ref<ITarget> targetToSkip) override { FindEnemy(targetToSkip); }
    void OnTargetDestroyed() override { FindEnemy(nullptr); }
    void FindEnemy(engine::Ref<ITarget> targetToSkip);
};
}
