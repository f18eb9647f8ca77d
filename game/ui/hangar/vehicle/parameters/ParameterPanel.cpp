/*
 * Keeps one row per shown parameter and updates the rows in place as lists come in. A list arrives
 * through OnSetup or, after an item event, from the interface's own parameters; both ways lead to
 * UpdateUI, which filters it, adds or kills rows until m_items matches, and fills each through
 * ShowRow. Derived classes supply the filter, the making of rows and the preview animations.
 */
#include "game/ui/hangar/vehicle/parameters/ParameterPanel.h"

#include "engine/base/Format.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/parameters/PlaceThumb.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float rowStagger = 0.1f;   // s
constexpr float leastVisibleGain = 0.04f;   // of the bar's length

// A parameter whose maximum or current value is zero gets an empty bar instead of a division by
// zero.
float ShareOf(float part, float whole) { return whole == 0 ? 0 : part / whole; }
}

void ParameterPanel::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("globalDelay", m_globalDelay)("percent", m_percent)("floatDigitals", m_floatDigitals);
}

void ParameterPanel::OnSetup(KELParams& param)
{
    if (!param.Contains<Parameters>())
        return;
    // Stored before UpdateUI, since PanelParameters picks a row colour by it.
    m_parentWindow = param.Get<KELWindow>();
    UpdateUI(param.Get<Parameters>());
}

void ParameterPanel::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::TankTreePreview:
        // A preview in the tree animates the rows and then, by falling through, the panel itself;
        // a plain Preview animates just the panel.
        for (const Ref<KELController>& row : m_items)
            row->View().PlayAnimation(PreviewAnimation(param.Bool()));
        [[fallthrough]];
    case KELEvent::Preview:
        return View().PlayAnimation(PreviewAnimation(param.Bool()));
    case KELEvent::BackNavigation:
        return EnableEvents(false);
    case KELEvent::BottomItemClicked:
    case KELEvent::ConsumableBought:
    case KELEvent::BottomItemForced:
        // With the tree window open, the selected unit's parameters must not replace those shown
        // there. An empty list also leaves the rows alone.
        if (!KELGUI::WindowExists(KELWindow::TavroTree) && !m_ui->CTCParameters().empty())
            UpdateUI(m_ui->CTCParameters());
        return;
    default:
        return;
    }
}

ParameterPanel::Parameters ParameterPanel::ListParam(const Parameters& parameters) const
{
    // Works on a copy, so the caller's list keeps its hidden parameters.
    Parameters shown = parameters;
    std::erase_if(shown, [this](const auto& parameter) { return IsNegativeParam(parameter->ParameterName()); });
    return shown;
}

void ParameterPanel::UpdateUI(const Parameters& parameters)
{
    const Parameters shown = ListParam(parameters);
    if (shown.empty())
        View().SetWidget("Debug", "RECEIVED EMPTY LIST");
    for (size_t i = 0; i < shown.size(); ++i)
    {
        // Rows are reused by position. As i grows by one at a time, at most one row is missing
        // here, and the new one lands exactly at i.
        if (i == m_items.size())
            m_items.push_back(AddRow(int(i)));
        KELView& row = m_items[i]->View();
        row.SetIndex(int(i));
        // The delays apply to the first fill alone. Later ones set them back to 0, so that a
        // change of item shows without waiting.
        row.SetAnimationGlobalDelay(KELAnimationEvent::Open, m_firstSet ? m_globalDelay : 0);
        row.SetAnimationIBDDelay(KELAnimationEvent::Open, m_firstSet ? rowStagger : 0);
        ShowRow(row, *shown[i]);
    }
    // Also clears the panel when the list is empty. Each view is killed before pop_back drops the
    // row.
    for (; m_items.size() > shown.size(); m_items.pop_back())
        m_items.back()->View().Kill();
    m_firstSet = false;
}

// In percent mode 0.256 becomes "25.6"; the percent sign is left to the caller.
std::string ParameterPanel::ValueText(float value) const { return Format("{0:#0.0}", m_percent ? value * 100 : value); }

void ParameterPanel::ShowRow(KELView& row, const IUIParameter& parameter)
{
    const Clamper value = *parameter.Value();
    const float change = parameter.DeltaValue();
    const std::string name = NameOf(parameter.ParameterName());
    row.SetWidget("Text", "UI_Parameter_" + name);
    row.SetWidget("Icon", NIMBOTools::LoadSprite("Param_" + name), true);
    row.SetWidget("Value", ValueText(value.Current()) + (m_percent ? "%" : ""));
    row.SetWidget("Change", change == 0 ? "" : (change > 0 ? "+" : "") + ValueText(change));

    // The gain reaches at least 0.04 past the current value, or a small one would be invisible. At
    // 50 of 100, a gain of 1 gives max(0.54, 0.51) = 0.54 and a gain of 20 gives 0.7.
    const float raised = std::max(
        ShareOf(value.Current(), value.Max()) + leastVisibleGain, ShareOf(value.Current() + change, value.Max()));
    row.SetWidget("Bar", value.Percent());
    row.SetWidget("BarDeltaPositive", change > 0 ? raised : 0.f);
    // A loss is measured against the current value, not the maximum, because the anchor below ends
    // this bar where the value ends. Losing 10 from 50 gives 0.2.
    row.SetWidget("BarDeltaNegative", change < 0 ? ShareOf(-change, value.Current()) : 0.f);
    if (change < 0)
        row.GetWidget("BarDeltaNegative")->Rect().SetAnchorMax({value.Percent(), 0.5f});
    PlaceThumb(row, value.Percent());
}
}
