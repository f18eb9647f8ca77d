#pragma once

#include "game/bots/states/BotState.h"

// The states in which a bot drives about the map without an enemy or a base in mind.

namespace KV
{
/// Stands still until the battle starts.
class WaitingForStartState final : public BotState
{
public:
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::WaitingForStart; }
    void Update() override {}

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override
    {
        return ObeyIf(type == BotStateType::FollowingToStartingPoint);
    }
};

/// Drives to one of the places that the map marks for the bot's team.
class StartingPointState final : public BotState
{
public:
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::FollowingToStartingPoint; }

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;
};

/// Drives from one random bonus point to the next.
class PatrolState final : public BotState
{
public:
    static constexpr int FIND_TARGET_TRIES_COUNT = 3;
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::Patroling; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;
    void FindPatrolTarget();
};

/// Drives to a bonus until somebody takes it.
class BonusPickUpState final : public BotState
{
public:
    using BotState::BotState;

    BotStateType StateType() const override { return BotStateType::BonusPickUp; }
    void Update() override;

private:
    Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) override;
    void OnEnter(engine::Ref<ITarget> target) override;

    engine::Vec3 m_bonusPosition;
};
}
