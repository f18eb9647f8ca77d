#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"

namespace engine
{
class FieldList;
class SceneObject;
}

namespace KV
{
class IMainData;
class KELController;

/// The slots of the ammunition and the equipment window: one group for each slot type, each a centred row.
class SlotGroups
{
public:
    /// A slot on the screen and the slot of the vehicle that it shows.
    struct Slot
    {
        engine::Ref<KELController> item;
        int id;
    };

    const std::vector<ConsumableSlotType>& Types() const { return m_consumableSlotType; }
    const std::vector<Slot>& Slots() const { return m_slots; }   // by view index
    int Spacing() const { return m_slotSpacing; }
    int Width(int slotsCount) const { return slotsCount * m_slotSize + (slotsCount - 1) * m_slotSpacing; }

    /// Makes the group of one slot type below `parent`, with its slots at height `y`.
    KELController& AddGroup(
        KELController& owner, engine::SceneObject& parent, ConsumableSlotType type, const IMainData& data, float y);
    void Clear();

    void Fields(engine::FieldList& fields);

private:
    std::vector<ConsumableSlotType> m_consumableSlotType;
    int m_slotSize = 80;
    int m_slotSpacing = 10;

    std::vector<engine::Ref<KELController>> m_groups;
    std::vector<Slot> m_slots;
};
}
