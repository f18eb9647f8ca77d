#include "game/ui/framework/core/ClickBurst.h"

#include "engine/base/Global.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float pauseBetweenBursts = 0.4f;   // s; longer than between the clicks of an impatient player

struct State
{
    float pause = 0;   // s since the last press or change of the screen
    bool ignoresOthers = false;
    bool countsKeys = false;
    bool hadKey = false;   // in the last frame
};
Global<State> state;
}

void ClickBurst::Press()
{
    state->ignoresOthers = NeedsPause();
    state->countsKeys &= state->ignoresOthers;
    state->pause = 0;
}

void ClickBurst::IgnoreOthers()
{
    state->ignoresOthers = true;
    state->pause = 0;
}

void ClickBurst::IgnoreOthersAndTyping()
{
    IgnoreOthers();
    state->countsKeys = true;
}

void ClickBurst::StopCountingKeys()
{
    if (std::exchange(state->countsKeys, false))
        state->ignoresOthers = false;
}

bool ClickBurst::IsIgnored() { return state->ignoresOthers; }

bool ClickBurst::NeedsPause() { return state->ignoresOthers && state->pause <= pauseBetweenBursts; }

float ClickBurst::Pause() { return state->pause; }

void ClickBurst::Frame()
{
    // What was pressed during a very long frame arrives after it, so such a frame is no long pause.
    constexpr float longestFrame = 0.1f;   // s
    state->pause += std::min(Time().RealFrameTime(), longestFrame);
    // A key counts one frame late, since it may itself be the press that follows a pause.
    if (std::exchange(state->hadKey, Keyboard::AnyPressed()) && state->countsKeys)
        state->pause = 0;
}
}
