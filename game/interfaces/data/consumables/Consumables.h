#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/data/consumables/IConsumable.h"

namespace KV
{
class IConsumableBattle;
class IConsumableHangar;
class IUnitBehaviour;

/// The consumables of one vehicle, found by their id or by their slot. Several collections may share one item.
class Consumables final : public engine::Object
{
public:
    using Items = engine::OrderedMap<int, engine::Ref<IConsumable>>;

    Consumables() = default;
    /// When two items have the same id or slot, the first one wins.
    explicit Consumables(const std::vector<engine::Ref<IConsumable>>& items);
    /// Throws for two items with the same id.
    explicit Consumables(const std::vector<engine::Ref<IConsumableBattle>>& items);

    const Items& Dict() const { return m_dict; }
    const Items& SlotsDict() const { return m_slotsDict; }
    engine::Ref<IConsumable> GetByID(int id) const { return m_dict.Get(id); }
    engine::Ref<IConsumable> GetBySlot(int slotID) const { return m_slotsDict.Get(slotID); }
    bool SlotIsEmpty(int slotID) const { return !m_slotsDict.Has(slotID); }
    std::vector<engine::Ref<IConsumable>> GetList() const { return m_dict.Values(); }
    std::vector<engine::Ref<IConsumable>> GetActive() const;
    std::vector<engine::Ref<IConsumableBattle>> GetBattleList() const;   // throws when it holds a definition
    std::vector<engine::Ref<IConsumableHangar>> GetHangarList() const;

    /// Returns the first item of that slot type, or null. This and GetListBySlotType throw when an item is not a T.
    template<class T> engine::Ref<T> GetBySlotType(ConsumableSlotType slotType) const
    {
        for (const auto& [id, item] : m_dict)
            if (item->SlotType() == slotType)
                return *item.template As<T>();
        return {};
    }
    template<class T> std::vector<engine::Ref<T>> GetListBySlotType(ConsumableSlotType slotType) const
    {
        std::vector<engine::Ref<T>> list;
        for (const auto& [id, item] : m_dict)
            if (item->SlotType() == slotType)
                list.push_back(*item.template As<T>());
        return list;
    }

    void Add(engine::Ref<IConsumable> item);
    void AddBySlot(int slotID, engine::Ref<IConsumable> item);   // a negative slot adds it by id only
    void Remove(int id);
    void RemoveBySlot(int slotID);
    void RemoveAll(bool ignoreBodyKits);   // true keeps what stays when the vehicle is sold
    void Init(IUnitBehaviour& owner);   // makes the battle vehicle the owner of all items
    engine::Ref<Consumables> Clone() const;
    void ApplyParams(const Consumables& another);   // shares the Amount objects of the other's items

private:
    Items m_dict;
    Items m_slotsDict;
};
}
