/*
 * Builds rows of consumable slots for a window and keeps the list that ties each slot on the
 * screen to the vehicle's slot id. The window goes through Types, calls AddGroup for them, and
 * then walks Slots to fill them. Clear has to come before a rebuild, since AddGroup only appends.
 */
#include "game/ui/battle/controls/SlotGroups.h"

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
void SlotGroups::Fields(FieldList& fields)
{
    fields("consumableSlotType", m_consumableSlotType)("slotSize", m_slotSize)("slotSpacing", m_slotSpacing);
}

KELController& SlotGroups::AddGroup(
    KELController& owner, SceneObject& parent, ConsumableSlotType type, const IMainData& data, float y)
{
    KELController& group = *owner.AddChild(KELItem::EquipGroup, parent);
    group.View().SetIndex(int(m_groups.size()));
    m_groups.push_back(group);

    const int count = data.Slots().Count(type);
    const float size = float(m_slotSize);
    for (int number = 0; number < count; ++number)
    {
        Ref<KELController> item = group.AddChild(KELItem::EquipmentBattle);
        // The index runs on across the groups, so it is also the position in m_slots: after a
        // first group of two, the next group starts at 2.
        item->View().SetIndex(int(m_slots.size()));
        item->Rect().SetSizeDelta({size, size});
        item->Rect().SetAnchoredPosition(
            {KELTools::GetCenteredItemsPosition(count, number, size, float(m_slotSpacing)), y});
        KELDebug::Log(KELDebug::Source::Temp, "j {0} {1} {2}", number, item->Rect().AnchoredPosition().x, count);
        m_slots.push_back({item, data.Slots().IdOf(type, number)});
    }
    return group;
}

void SlotGroups::Clear()
{
    // The list is emptied before the first view is killed.
    for (const Ref<KELController>& group : std::exchange(m_groups, {}))
        group->View().Kill();
    m_slots.clear();
}
}
