#pragma once

#include "game/bots/states/BotState.h"

// The states in which a bot cares for one of the two bases.

namespace KV
{
/// Base of assault and defence: the bot shuttles between the run-up point and the base's arm, which it pushes.
class PushBaseState : public BotState
{
public:
    using BotState::BotState;

    void Update() override;

protected:
    void BeginPushing(engine::Ref<ITarget> target);

private:
    bool m_useApproachPoint = false;
};

/// Pushes the arm of the own base back.
class DefendingState final : public PushBaseState
{
public:
    using PushBaseState::PushBaseState;

    BotStateType StateType() const override { return BotStateType::Defending; }

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;
    void FindSuitableState() override;
};

/// Pushes the arm of the enemy's base round.
class AssaultingState final : public PushBaseState
{
public:
    using PushBaseState::PushBaseState;

    BotStateType StateType() const override { return BotStateType::Assaulting; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;

    bool m_capturingHasBegun = false;   // from then on no enemy lures it away
};

/// Drives between random points around the own base.
class BasePatrolState final : public BotState
{
public:
    static constexpr float PATROL_MAX_DISTANCE = 30;
    static constexpr int TRIES_COUNT = 3;
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::BasePatrol; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;
    void OnTargetDestroyed() override;
    void PatrolOn();

    engine::Ref<ITarget> m_targetBase;
};
}
