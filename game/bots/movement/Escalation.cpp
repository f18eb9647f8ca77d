/*
 * Answers repeated trouble with stronger steps, each setting a request in the actions and a flag
 * here, and starts over once a pause has run out or Forget is called.
 */
#include "game/bots/movement/Escalation.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "game/bots/movement/ActionsOfMovement.h"

using namespace engine;

namespace Navigation
{
void Escalation::TakeNextStep(ActionsOfMovement& actions)
{
    if (!m_recalculatedSection)
        m_recalculatedSection = actions.RecalculateSectionPath = true;
    else if (!m_recalculatedPath)
        m_recalculatedPath = actions.RecalculateGlobalPath = true;
    else
        Pause(actions);
}

bool Escalation::TurnOtherWay(ActionsOfMovement& actions)
{
    // The exchange returns the old flag, so just the first call asks for the turn.
    return actions.ChangeDirectionRotate = !std::exchange(m_turnedOtherWay, true);
}

void Escalation::Pause(ActionsOfMovement& actions)
{
    m_isPausing = actions.Pause = true;
    RestartPause();
}

bool Escalation::IsPausing(float longestPause)
{
    if (!m_isPausing)
        return false;
    m_pausedFor += Time().RealFrameTime();
    // With a limit of 2 and frames of 0.5 the fourth call still pauses and the fifth ends it.
    m_isPausing = m_pausedFor <= longestPause;
    if (!m_isPausing)
        Forget();
    return m_isPausing;
}

void Escalation::Forget() { m_turnedOtherWay = m_recalculatedSection = m_recalculatedPath = false; }
}
