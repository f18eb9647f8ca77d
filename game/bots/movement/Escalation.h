#pragma once

namespace Navigation
{
struct ActionsOfMovement;

/// What a bot does against trouble on its way: it recalculates the section, then the whole path, then pauses. It takes
/// each step once until the trouble is forgotten.
class Escalation
{
public:
    void TakeNextStep(ActionsOfMovement& actions);
    /// Comes before the other steps while the bot turns on the spot. Returns false when it has been taken.
    bool TurnOtherWay(ActionsOfMovement& actions);
    void Pause(ActionsOfMovement& actions);
    /// The end of the pause also ends the trouble. Ask once a frame, since it counts the time.
    bool IsPausing(float longestPause);

    void Forget();   // a pause that is running goes on
    void RestartPause() { m_pausedFor = 0; }

private:
    bool m_turnedOtherWay = false;
    bool m_recalculatedSection = false;
    bool m_recalculatedPath = false;
    bool m_isPausing = false;
    float m_pausedFor = 0;   // unscaled seconds
};
}
