/*
 * Keeps owned paints by id and, separately, the end times of those that expire.
 */
#include "game/data/vehicles/OwnedPaints.h"

#include "game/interfaces/data/consumables/IConsumableHangar.h"

using namespace engine;

namespace KV
{
void OwnedPaints::Add(const Item& item, int endTime)
{
    m_items.Set(item->ID(), item);
    if (endTime <= 0)
        return;
    // The end times are keyed by item, not id, so an older object with the same id is removed
    // first; otherwise one paint could have two end times.
    for (const auto& [known, time] : m_endTimes)
        if (known->ID() == item->ID())
        {
            m_endTimes.Remove(known);
            break;
        }
    m_endTimes.Set(item, endTime);
}

void OwnedPaints::Clear()
{
    m_items.Clear();
    m_endTimes.Clear();
}

OwnedPaints::Item OwnedPaints::TakeEnded()
{
    for (const auto& [item, time] : m_endTimes)
        if (item->LifeTime() < 1)
        {
            // Copied first, because item refers into the entry being removed.
            Item ended = item;
            m_endTimes.Remove(ended);
            return ended;
        }
    return {};
}
}
