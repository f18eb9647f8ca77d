/*
 * Marks the whole calendar from one zero-based index: with 2, days 0 and 1 are completed and day 2
 * is current.
 */
#include "game/progression/rewards/DailyAwards.h"

#include "game/interfaces/progression/IUIDailyBonus.h"

using namespace engine;

namespace KV
{
void DailyAwards::SetIndex(int index)
{
    for (int i = 0; i < int(m_days.size()); ++i)
    {
        m_days[size_t(i)]->SetCompleted(i < index);
        m_days[size_t(i)]->SetCurrent(i == index);
    }
}
}
