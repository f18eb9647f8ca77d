#pragma once

#include <cstdint>
#include <vector>

namespace engine
{
class Component;

/// The live components that are due for one kind of step, in a fixed order. It may change while it is walked: a
/// component that is added ahead of the walk is still visited.
class StepList
{
public:
    void Add(uint64_t order, Component& part);
    void Remove(uint64_t order);

    template<class F> void Walk(F visit)
    {
        for (m_next = 0; m_next < m_entries.size();)
        {
            const Entry entry = m_entries[m_next++];
            m_visited = entry.order;
            if (m_next < m_entries.size())
                __builtin_prefetch(m_entries[m_next].part);   // hundreds of parts don't fit into the nearest cache
            visit(*entry.part);
        }
        m_next = m_visited = 0;
    }

private:
    struct Entry
    {
        uint64_t order;   // from 1
        Component* part;
    };

    std::vector<Entry> m_entries;
    size_t m_next = 0;   // during a walk: the first entry whose order is above m_visited
    uint64_t m_visited = 0;
};
}
