/*
 * Runs a clock that its owner drives: Start sets and shows the seconds, Tick has to be called once
 * a second, and Stop ends the count early.
 */
#include "game/ui/battle/selection/ChoiceCountdown.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChoiceCountdown)

void ChoiceCountdown::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("soundOfSecond", m_soundOfSecond)("soundOfEnd", m_soundOfEnd);
}

void ChoiceCountdown::Start(int seconds)
{
    m_seconds = seconds;
    ShowTime();
}

bool ChoiceCountdown::Tick()
{
    if (m_seconds < 0)
        return false;
    ShowTime();
    NIMBOTools::PlaySound(m_seconds > 0 ? m_soundOfSecond : m_soundOfEnd);
    // The test comes before the decrement, so only the tick that shows zero returns true. After
    // Start(2) the ticks show 2, 1 and 0, and the third leaves -1, which equals stopped.
    return m_seconds-- == 0;
}

void ChoiceCountdown::Stop()
{
    constexpr auto leave = KELAnimationEvent::Custom1;
    m_seconds = stopped;
    View().PlayAnimation(leave);
}

void ChoiceCountdown::ShowTime()
{
    constexpr int minutesAndSeconds = 2;
    View().SetWidget("Time", KELTools::GetDigitTimeString(m_seconds, minutesAndSeconds, /*showZeros*/ true));
}
}
