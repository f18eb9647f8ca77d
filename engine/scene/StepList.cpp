/*
 * Keeps the entries sorted by order and corrects the position of a running walk.
 */
#include "engine/scene/StepList.h"

namespace engine
{
void StepList::Add(uint64_t order, Component& part)
{
    m_entries.insert(std::ranges::lower_bound(m_entries, order, {}, &Entry::order), {order, &part});
    // Outside a walk m_visited is 0, below every order, so m_next stays.
    if (order <= m_visited)
        ++m_next;
}

void StepList::Remove(uint64_t order)
{
    auto entry = std::ranges::lower_bound(m_entries, order, {}, &Entry::order);
    if (entry == m_entries.end() || entry->order != order)
        return;
    m_entries.erase(entry);
    if (order <= m_visited)
        --m_next;
}
}
