#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Global.h"
#include "game/interfaces/bots/ITarget.h"

namespace KV
{
class BotAI;
class BotBehaviour;
class IUnitBehaviour;

ENGINE_ENUM(BotStateType, None = 0, WaitingForStart = 1, Attack = 2, BonusPickUp = 3, Defending = 4, Assaulting = 5,
    Patroling = 6, Retreat = 7, FollowingToStartingPoint = 8, Agressive = 9, BasePatrol = 10)

/// What a bot is up to, and so where it drives. A state replaces itself when its target is reached or gone, and answers
/// the behaviour's requests for another state.
class BotState : public engine::Object
{
public:
    explicit BotState(BotBehaviour& behaviour) : m_botBehaviour(behaviour) {}

    /// Runs the entry actions of a new state and then makes it current, even if they have entered another one
    /// meanwhile.
    template<class State> static void Enter(BotBehaviour& behaviour, engine::Ref<ITarget> target = {})
    {
        Install(engine::New<State>(behaviour), target);
    }
    static engine::Vec3 PointOf(const ITarget& target, bool approach)
    {
        return approach ? target.ApproachPoint() : target.DestinationPoint();
    }

    virtual BotStateType StateType() const { return BotStateType::None; }
    int CurrentStateId() const { return m_currentStateId; }
    engine::Ref<ITarget> Target() const { return m_target; }

    /// Every frame. By default it finds a new path to the target at the target's interval, and when the move has ended.
    virtual void Update();
    void StateShiftAttempt(BotStateType type, engine::Ref<ITarget> target);
    /// Stops listening for the end of the target.
    void Unsubscribe();

protected:
    enum class Answer
    {
        Obey,
        Ignore,
        Unknown,   // ignored with an error line
    };
    static Answer ObeyIf(bool condition) { return condition ? Answer::Obey : Answer::Ignore; }
    /// This state's row of the transition table.
    virtual Answer AnswerTo(BotStateType type, const engine::Ref<ITarget>& target) = 0;
    virtual void OnEnter(engine::Ref<ITarget> target) {}
    virtual void OnTargetDestroyed() { FindSuitableState(); }
    /// Enters the state that the bot's role asks for.
    virtual void FindSuitableState();

    BotBehaviour& Behaviour() const { return *m_botBehaviour.Lock(); }
    engine::Vec3 Position() const;
    void SetTarget(engine::Ref<ITarget> target);
    void MoveTo(engine::Vec3 point);
    /// Takes the target and drives to its destination point.
    void Pursue(engine::Ref<ITarget> target);
    /// A target that reports when this bot has come close to the point.
    engine::Ref<ITarget> NewTargetPoint(engine::Vec3 point) const;

    bool EndedMove() const;
    /// Counts the frame time down. Returns whether the path is due for an update.
    bool IsRepathDue();
    /// Drives to the point if it is on the navigation mesh, and restarts the countdown.
    void Repath(engine::Vec3 point);

    engine::Ref<ITarget> m_target;

private:
    static void Install(engine::Ref<BotState> state, engine::Ref<ITarget> target);
    void HandleTargetDestroyed();

    static inline engine::Global<int> m_statesMade;
    int m_currentStateId = ++*m_statesMade + 1;
    engine::Weak<BotBehaviour> m_botBehaviour;
    float m_counter = 0;   // seconds until the next path update
};
}
