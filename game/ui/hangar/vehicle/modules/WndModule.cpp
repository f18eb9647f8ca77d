/*
 * Shows one module at a time as a row of level bars, a title, a picture and a button with price
 * and delivery time. Show picks the module by its index in UnitModules() and Refresh redraws the
 * whole window; the index comes with ModuleTypeSelected, which WndUpgrades sends. Between such
 * events the periodic updates redraw just the button or its progress. All of this reads m_module,
 * so a module has to be shown before updates are enabled.
 */
#include "game/ui/hangar/vehicle/modules/WndModule.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndModule)

void WndModule::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("maxBarSize", m_maxBarSize)("maxBarSpacing", m_maxBarSpacing)("barTemplate", m_barTemplate);
    fields("colorCurrent", m_colours.reached)("colorNext", m_colours.next)("colorDefault", m_colours.later);
    fields("level", m_level)("button", m_button)("panel", m_panel);
}

void WndModule::Init()
{
    Show(0);
    EnableUpdate(true);
}

void WndModule::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::ModuleTypeSelected)
        Show(param.Int());
    else if (event == KELEvent::ModuleBought)
    {
        // The module stays the same object here; Refresh reads its level count, status and price
        // again.
        NIMBOTools::PlaySound(Sound());
        Refresh();
    }
}

void WndModule::UpdateEventHandler(KELUpdateType type)
{
    // The price and caption are checked every five seconds, while the countdown has to move each
    // second. UpdateButton includes ShowProgress, so the slower tick covers both.
    if (type == KELUpdateType::Sec5)
        UpdateButton();
    else if (type == KELUpdateType::Sec1)
        ShowProgress();
}

void WndModule::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        KELGUI::Event(KELEvent::BuyModule, {m_module->Type()});
}

void WndModule::Show(int index)
{
    m_module = m_ui->UnitModules().at(size_t(index));
    Refresh();
}

void WndModule::Refresh()
{
    constexpr int gapsPerBar = 4;   // a bar is as wide as so many gaps
    constexpr float barHeight = 20;
    const int count = m_module->LevelsAmount();
    // Each bar takes 4 gaps of width plus 1 gap beside it, and 3 more gaps are left over for the
    // ends. A panel 280 wide with 5 levels gives 280 / (5 * 5 + 3) = 10, so bars are 40 wide and
    // the row takes 250. Integer division rounds down, which keeps the row inside the panel.
    const int gap = std::min(m_maxBarSpacing, int(m_panel->Rect().SizeDelta().x) / ((gapsPerBar + 1) * count + 3));
    m_bars.Build(count, m_barTemplate, m_level->Here());
    // The bar width follows the gap after its cap, so both shrink together. With the default
    // limits, a gap of 12 gives bars of 48.
    m_bars.Place({float(std::min(m_maxBarSize, gapsPerBar * gap)), barHeight}, float(gap), -barHeight);
    m_bars.Paint(*m_module, m_colours);

    m_panel->View().SetWidget("Title", m_module->Name());
    m_panel->View().SetWidget("Image", NIMBOTools::LoadSprite("Module_" + NameOf(m_module->Type())));
    UpdateButton();
}

void WndModule::UpdateButton()
{
    KELView& button = m_button->View();
    KELWidget& icon = *button.GetWidget("Icon");
    KELWidget& value = *button.GetWidget("Value");
    // Comes before the early return, so that a finished module also loses its time text.
    ShowProgress();
    if (m_module->Status() == Status::Installed)
    {
        button.SetWidget("Text", "");
        NIMBOTools::ShowPriceInfo(icon, value, NIMBOTools::EmptySprite(), "UI_UpgradedMax");
        return button.Disable();
    }
    const bool isUnderWay = m_module->Status() == Status::InProgress;
    button.SetWidget("Text", isUnderWay ? "UI_Delivery" : "UI_Buy");
    // While a delivery is under way, the price follows the word for quickening it; for a purchase
    // it stands alone.
    NIMBOTools::ShowPriceInfo(
        icon, value, *m_module->CurrentPrice(), isUnderWay ? KELGUI::Localize("UI_Quicken") + " " : "");
    button.Enable();
}

void WndModule::ShowProgress()
{
    const Status status = m_module->Status();
    m_button->View().SetWidget("Time", status == Status::Installed ? "" : LevelBars::TimeText(*m_module));
    // With Percent() at 0.25 the background gets 0.75, so it empties as the percentage grows.
    // Outside a delivery it is full.
    m_button->View().SetWidget(
        "Background", status == Status::InProgress ? 1 - m_module->ProgressTime()->Percent() : 1.f);
}
}
