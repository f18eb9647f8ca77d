/*
 * Init builds the areas once from the slot counts, fills them and shows the health of the current
 * unit. Later events don't build again: UnitBattleCreated refills the same slots and reads the
 * health from the battle unit, and Hit changes only the bar. Both count only for the player's own
 * vehicle.
 */
#include "game/ui/battle/controls/WndBattleEquipment.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleEquipment)

void WndBattleEquipment::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    m_groups.Fields(fields);
    fields("bar", m_bar)("panel", m_panel);
}

void WndBattleEquipment::Init()
{
    CreateAreas();
    UpdateUI();
    ShowHealth(*m_ui->CurrentUnit()->HP());
}

void WndBattleEquipment::CreateAreas()
{
    constexpr float areaGap = 8;
    constexpr Vec2 groupPosition{0, 3};
    // Counts only types that have slots, so the panels are used without holes: if the first type
    // has none, the second gets Panel_0. The panel needs as many such widgets as there are types
    // with slots.
    int areasUsed = 0;
    float left = 0;
    for (ConsumableSlotType type : m_groups.Types())
    {
        const int count = m_maindata->Slots().Count(type);
        KELDebug::Log(KELDebug::Source::Temp, "count {0}", count);
        if (count == 0)
            continue;
        LayoutRect& area = m_panel->View().GetWidget(Format("Panel_{0}", areasUsed++))->Rect();
        area.Here().SetActive(true);
        area.SetAnchoredPosition({left, area.AnchoredPosition().y});
        // One spacing is added on either side. With the default sizes two slots take 170, the
        // first area 190, and the next area starts at 198.
        area.SetSizeAlong(0, float(m_groups.Width(count) + 2 * m_groups.Spacing()));
        left += area.Width() + areaGap;

        // The negative y puts the slots one area height below the point they are anchored to.
        KELController& group = m_groups.AddGroup(*m_panel, area.Here(), type, *m_maindata, -area.Height());
        group.Rect().SetAnchoredPosition(groupPosition);
        group.Rect().SetSize(area.Size());
        group.View().SetWidget("Text", Upper(NameOf(type)));
    }
    // Runs after the loop, when the slots of all areas are in the list.
    for (const SlotGroups::Slot& slot : Slots())
        slot.item->View().SetIsSelectable(false);
}

void WndBattleEquipment::UpdateUI()
{
    for (const SlotGroups::Slot& slot : Slots())
        slot.item->Setup({m_ui->GetSlotConsumable(slot.id)});
}

void WndBattleEquipment::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleCreated && param.Get<IUnitBehaviour>()->IsMine())
    {
        UpdateUI();
        ShowHealth(*param.Get<IUnitBehaviour>()->HPSystem()->Settings()[Setting::HP]);
    }
    else if (event == KELEvent::Hit && param.Get<IUnitIndicator>()->IsMine())
        ShowHealth(*param.Get<Clamper>());
}

void WndBattleEquipment::ShowHealth(const Clamper& hitPoints)
{
    m_bar->View().SetWidget("Image", hitPoints.Percent());
    m_bar->View().SetWidget("Value", Format("{0}/{1}", Rounded(hitPoints.Current()), Rounded(hitPoints.Max())));
}
}
