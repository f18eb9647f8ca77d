#include "game/vehicles/camera/ActionTrigger.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"

using namespace engine;

namespace KV
{
void ActionTrigger::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("message", m_message)("disableAfterInteract", m_disableAfterInteract)("timer", m_timer)("delay", m_delay);
}

void ActionTrigger::TriggerEntered(Collider& other)
{
    Ref<ICollider> owner = m_collidersContainer->GetCollider(other);
    if (!owner || !owner->IsMine())
        return;
    if (m_disableAfterInteract)
        Here().SetActive(false);
    Apply();
}

/// Relays its message with a place to look at and a place to move to.
class ActionTriggerCamera final : public ActionTrigger
{
public:
    void Fields(FieldList& fields) override
    {
        ActionTrigger::Fields(fields);
        fields("moveTarget", m_moveTarget)("lookTarget", m_lookTarget)("focusSpeed", m_focusSpeed);
    }

private:
    void Apply() override
    {
        m_triggerSystem->TriggerApplied(m_message, {m_lookTarget, m_moveTarget, m_timer, m_delay, m_focusSpeed});
    }

    Ref<SceneObject> m_moveTarget;
    Ref<SceneObject> m_lookTarget;
    float m_focusSpeed = 3;
    Injected<ITriggerSystem> m_triggerSystem;
};

/// Plays a slow motion. The routine manager runs it, since the trigger's own object may be switched off.
class ActionTriggerSlomo final : public ActionTrigger
{
public:
    void Fields(FieldList& fields) override
    {
        ActionTrigger::Fields(fields);
        fields("value", m_value)("fadeIn", m_fadeIn)("fadeOut", m_fadeOut);
    }

    /// A battle that is left during the slow motion must not leave the time scale behind.
    void StepDestroy() override
    {
        if (!m_isPlaying)
            return;
        m_routineManager->StopAllStaticRoutines(*this);
        Time().Scale = 1;
    }

private:
    void Apply() override
    {
        if (!std::exchange(m_isPlaying, true))
            m_routineManager->StartStaticRoutine(*this, Slomo());
    }

    Routine Slomo()
    {
        constexpr float lowestScale = 0.01f;   // at 0 no physics step would come to end the fade
        co_await RealSeconds(m_delay);
        co_await Fade(Limit(m_value, lowestScale, 1.f), m_fadeIn);
        co_await RealSeconds(m_timer);
        co_await Fade(1, m_fadeOut);
        m_isPlaying = false;
    }

    /// `seconds` is the physics time for one unit of scale.
    Routine Fade(float goal, float seconds)
    {
        while (Time().Scale != goal)
        {
            co_await PhysicsStep();
            Time().Scale = seconds > 0 ? StepTowards(Time().Scale, goal, Clock::FixedStep() / seconds) : goal;
        }
    }

    float m_value = 1;   // the time scale
    float m_fadeIn = 0.2f;
    float m_fadeOut = 0.2f;
    bool m_isPlaying = false;
    Injected<IRoutineManager> m_routineManager;
};

ENGINE_CLASS(ActionTriggerCamera)
ENGINE_CLASS(ActionTriggerSlomo)
}
