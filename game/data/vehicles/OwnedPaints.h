#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class IConsumableHangar;

/// The camouflages and decals that the player owns for one vehicle, whether installed or not. Some end by themselves.
class OwnedPaints
{
public:
    using Item = engine::Ref<IConsumableHangar>;

    bool Has(int id) const { return m_items.Has(id); }
    Item Get(int id) const { return m_items.Get(id); }
    bool IsEmpty() const { return m_items.IsEmpty(); }
    const engine::OrderedMap<Item, int>& EndTimes() const { return m_endTimes; }   // in Unix seconds

    void Add(const Item& item, int endTime);   // 0: never
    void Remove(int id) { m_items.Remove(id); }
    void Clear();
    /// Returns one that has ended, once; none when there is none.
    Item TakeEnded();

private:
    engine::OrderedMap<int, Item> m_items;   // by id
    engine::OrderedMap<Item, int> m_endTimes;
};
}
