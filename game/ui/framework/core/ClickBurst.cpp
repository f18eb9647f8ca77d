#include "game/ui/framework/core/ClickBurst.h"

#include "engine/base/Global.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float pauseBetweenBursts = 0.4f;   // s; longer than between the clicks of an impatient player

struct State
{
    float pause = 0;   // s since the last press
    bool ignoresOthers = false;
};
Global<State> state;
}

void ClickBurst::Press()
{
    state->ignoresOthers = NeedsPause();
    state->pause = 0;
}

void ClickBurst::IgnoreOthers() { state->ignoresOthers = true; }

bool ClickBurst::IsIgnored() { return state->ignoresOthers; }

bool ClickBurst::NeedsPause() { return state->ignoresOthers && state->pause <= pauseBetweenBursts; }

float ClickBurst::Pause() { return state->pause; }

void ClickBurst::Frame()
{
    // What was pressed during a very long frame arrives after it, so such a frame is no long pause.
    constexpr float longestFrame = 0.1f;   // s
    state->pause += std::min(Time().RealFrameTime(), longestFrame);
}
}
