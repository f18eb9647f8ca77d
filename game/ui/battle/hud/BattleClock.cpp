/*
 * Formats seconds as minutes and seconds, so 125 becomes "02:05"; a negative time leaves the last
 * text standing.
 */
#include "game/ui/battle/hud/BattleClock.h"

#include "engine/base/Format.h"
#include "engine/widgets/Text.h"

using namespace engine;

namespace KV
{
void BattleClock::Show(Text& timer, int timeRemaining)
{
    if (timeRemaining >= 0 && std::exchange(m_prevTimeRemaining, timeRemaining) != timeRemaining)
        timer.SetContent(Format("{0:00}:{1:00}", timeRemaining / 60, timeRemaining % 60));
}
}
