/*
 * Lays ParameterPanel's rows out in a column by its own arithmetic and writes a label taken from
 * the vehicle. The base class filters and fills the rows, and this class places each new one and
 * then fits the parent's height to their number. LabelOf and IsNegativeParam can be overridden,
 * which lets PanelWeaponsParameter change the text and the choice of rows but keep the layout.
 */
#include "game/ui/hangar/vehicle/parameters/PanelVehicleParametrs.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelVehicleParametrs)

void PanelVehicleParametrs::Fields(FieldList& fields)
{
    ParameterPanel::Fields(fields);
    fields("startPos", m_startPos)("itemsParent", m_itemsParent);
}

void PanelVehicleParametrs::OnSetup(KELParams& param)
{
    // The base ignores a setup without a parameter list, so the label waits for one too and
    // doesn't run ahead of the rows.
    if (Ref<IUIUnit> vehicle = param.Get<IUIUnit>(); vehicle && param.Contains<Parameters>())
        View().SetWidget("Label", LabelOf(*vehicle));
    ParameterPanel::OnSetup(param);
}

void PanelVehicleParametrs::UpdateUI(const Parameters& parameters)
{
    constexpr int heightPerRow = 70, margin = 20;
    // The base call comes first because it adds and removes rows, and the height depends on how
    // many remain.
    ParameterPanel::UpdateUI(parameters);
    LayoutRect& rect = m_itemsParent->Rect();
    // With the default m_startPos of -70, four rows give 70 * 4 + 70 - 20 = 330. The width is
    // kept.
    rect.SetSizeDelta({rect.SizeDelta().x, float(heightPerRow * int(Rows().size()) - m_startPos - margin)});
}

std::string PanelVehicleParametrs::LabelOf(const IUIUnit& vehicle) const { return vehicle.Name(); }

bool PanelVehicleParametrs::IsNegativeParam(Setting parameter) const
{
    static const std::set shown{Setting::HP, Setting::MovingSpeed, Setting::Accelerate, Setting::BatteringDamage};
    return !shown.contains(parameter);
}

Ref<KELController> PanelVehicleParametrs::AddRow(int index)
{
    constexpr int spacing = 100, top = -15;
    // Each row sits 100 below the one before: with the default start, -85, -185, -285 and so on.
    const float y = float(m_startPos - spacing * index + top);
    Ref<KELController> row = m_itemsParent->AddChild(KELItem::CustomParameter);
    row->SetPosition({0, y, 0});
    // The Open animation moves the row, so it gets the same position; a different one would carry
    // the row away from its place.
    row->View().SetAnimationValue(KELAnimationEvent::Open, KELAnimationType::Move, {0, y, 0, 0});
    return row;
}

KELAnimationEvent PanelVehicleParametrs::PreviewAnimation(bool isPreview) const
{
    return isPreview ? KELAnimationEvent::Open : KELAnimationEvent::Close;
}
}
