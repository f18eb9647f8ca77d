/*
 * Runs a slow motion as one routine: it fades the clock's scale down, holds it, and fades it back
 * to 1. The state is Full only during the hold, and the routine announces both changes.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/vehicles/camera/SlomoState.h"

using namespace engine;

namespace KV
{
/// Plays one slow motion at a time by changing the clock's scale.
class TimeDispatcher final : public NodeSenderBase, public virtual ITimeDispatcher
{
public:
    bool Slomo(float fadeIn, float target, float stay, float fadeOut) override
    {
        if (m_routine.IsRunning())
            return false;
        // The lower limit also keeps game time running: at scale 0 a frame would last 0 and the
        // fade back would never advance.
        m_routine = RunRoutine(SlomoRoutine(fadeIn, Limit(target, LOWEST_SCALE, 1.f), stay, fadeOut));
        return true;
    }

    void StopSlomo() override
    {
        StopRoutine(m_routine);
        Time().Scale = 1;
        m_state = SlomoState::None;
    }

    SlomoState State() const { return m_state; }

    void StepDestroy() override { StopSlomo(); }

private:
    static constexpr float LOWEST_SCALE = 0.2f;

    Routine SlomoRoutine(float fadeIn, float target, float stay, float fadeOut)
    {
        co_await Fade(target, fadeIn);
        SetState(SlomoState::Full);
        // Counted in real seconds, so the low scale doesn't stretch the hold.
        co_await RealSeconds(stay);
        co_await Fade(1, fadeOut);
        SetState(SlomoState::None);
    }

    void SetState(SlomoState state)
    {
        m_state = state;
        Event(Message::SlomoStateChanged, {state});
    }

    /// `seconds` is the game time for one unit of scale.
    Routine Fade(float goal, float seconds)
    {
        // Going from 1 to 0.2 with `seconds` at 0.5 takes 0.4 seconds of game time. With 0 the
        // scale jumps to the goal.
        while (Time().Scale != goal)
        {
            co_await AfterDrawing();
            Time().Scale = seconds > 0 ? StepTowards(Time().Scale, goal, Time().FrameTime() / seconds) : goal;
        }
    }

    Run m_routine;
    SlomoState m_state = SlomoState::None;
};

ENGINE_CLASS(TimeDispatcher)
}
