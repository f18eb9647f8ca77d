/*
 * Gives ParameterPanel a heading with the vehicle's name and level, rows under a grid, and colours
 * for gains and losses. The base class leads: its OnSetup calls UpdateUI, which in turn asks this
 * class which parameters to drop, how to add a row and how to dress it. The heading uses the
 * vehicle handed to OnSetup or, without one, the selected unit.
 */
#include "game/ui/hangar/vehicle/parameters/PanelParameters.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelParameters)

void PanelParameters::Fields(FieldList& fields)
{
    ParameterPanel::Fields(fields);
    fields("grid", m_grid)("content", m_content)("tanksTreeColor", m_tanksTreeColor);
}

void PanelParameters::OnSetup(KELParams& param)
{
    // Has to be stored before the base call, which runs UpdateUI and so already reads it.
    m_vehicle = param.Get<IUIUnit>();
    ParameterPanel::OnSetup(param);
}

void PanelParameters::UpdateUI(const Parameters& parameters)
{
    // WndUpgrades, for one, passes a list without a vehicle.
    Ref<IUIUnit> vehicle = m_vehicle ? m_vehicle : m_ui->CurrentUnit();
    View().SetWidget("Text", Format("{0}\n{1}", KELGUI::Localize("UI_RankTree"), vehicle->Level()));
    View().SetWidget("Title", vehicle->Name());
    ParameterPanel::UpdateUI(parameters);
}

// True means that the parameter is left out, whatever its sign: ListParam erases those for which
// this holds, so just the five below get a row.
bool PanelParameters::IsNegativeParam(Setting parameter) const
{
    static const std::set shown{
        Setting::HP, Setting::Damage, Setting::MovingSpeed, Setting::Accelerate, Setting::BatteringDamage};
    return !shown.contains(parameter);
}

// The index isn't needed because rows are attached with m_grid, whereas PanelVehicleParametrs
// works out each position itself.
Ref<KELController> PanelParameters::AddRow(int) { return m_content->AddChild(KELItem::Parameter, m_grid); }

void PanelParameters::ShowRow(KELView& row, const IUIParameter& parameter)
{
    ParameterPanel::ShowRow(row, parameter);
    // The base OnSetup stores the window before it fills the rows, so the choice of colour is up
    // to date here.
    const Colour gain = m_parentWindow == KELWindow::TavroTree ? m_tanksTreeColor : m_ui->ColorPos();
    // The base has written the text by now and this adds its colour. A change of zero gets the
    // gain colour, but its text is empty.
    row.SetWidget("Change", parameter.DeltaValue() < 0 ? m_ui->ColorNeg() : gain);
    row.SetWidget("BarDeltaPositive", gain);
}

// Ceases while a preview is on and actuates when it ends, where PanelVehicleParametrs opens and
// closes instead.
KELAnimationEvent PanelParameters::PreviewAnimation(bool isPreview) const
{
    return isPreview ? KELAnimationEvent::Cease : KELAnimationEvent::Actuate;
}
}
