/*
 * Builds a row of cards for the bought vehicles, followed in the AvailableSlots mode by the empty
 * slots, and reports a click on a vehicle as an event. A card's view index is its position in
 * m_content, which is how OnChildClick finds the content again. OnSetup must set the mode before
 * Init reads it.
 */
#include "game/ui/battle/result/WndBattleSlots.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/UIUnitSlot.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleSlots)

void WndBattleSlots::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("itemsParent", m_itemsParent);
}

void WndBattleSlots::OnSetup(KELParams& param)
{
    m_mode = param.Get<Mode>();
    View().SetWidget("Title", "UI_BattleSlots_" + NameOf(m_mode) + "_Title");
}

void WndBattleSlots::Init()
{
    for (const Ref<IUIUnit>& unit : m_ui->Units())
        if (unit->Status() == Status::Bought)
            AddItem(unit);
    if (m_mode == Mode::AvailableSlots)
        for (int slot = 0; slot < m_profile->EmptySlots(); ++slot)
            AddItem(New<UIUnitSlot>("UI_EmptySlot", IUIUnitSlot::Free));

    // A row too long for the screen is anchored to the left edge, so that it begins with the first
    // card. At a width of 1920, with 20 and 320, five cards keep the template's anchors and six
    // don't.
    const int count = int(m_content.size());
    LayoutRect& row = m_itemsParent->Rect();
    if (KELGUI::ResolutionParameters()->ActiveWidth() / (m_spacing + m_itemSize) < count)
    {
        row.SetPivot({0, 0.5f});
        row.SetAnchors({0, 0}, {0, 1});
    }
    // One spacing more than there are cards, for both ends: three cards need 960 + 80 = 1040.
    row.SetSizeDelta({float(m_itemSize * count + m_spacing * (count + 1)), 0});
}

void WndBattleSlots::AddItem(const Ref<IUIItemBottom>& content)
{
    constexpr Vec2 middle{0.5f, 0.5f};
    Ref<KELController> item = m_itemsParent->AddChild(KELItem::Bottom, {}, "", /*monopolist*/ true);
    item->Rect().SetAnchors(middle, middle);
    item->Rect().SetPivot(middle);
    // Read before the push_back below, so it equals the position that the content is about to
    // take.
    item->View().SetIndex(int(m_content.size()));
    item->Set(*KELParams::New({content, true}));
    item->View().SetSelectedOnStart(content == m_ui->CurrentUnit().As<IUIItemBottom>());
    m_content.push_back(content);
}

void WndBattleSlots::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Bottom)
        return;
    // The cast gives null for an empty slot, so clicks on slots and on wrecks are ignored.
    if (Ref<IUIUnit> unit = m_content.at(e.Index()).As<IUIUnit>(); unit && !unit->IsDestroyed())
        KELGUI::Event(
            NIMBOManager::IsBattle() ? KELEvent::UnitBattleSelected : KELEvent::UnitHangarSelected, {unit->ID()});
}
}
