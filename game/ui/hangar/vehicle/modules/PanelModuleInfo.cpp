/*
 * Runs the module side of the shop panel and the parts that modules and items share.
 * KELEventHandler and OnChildClick look at the current tab to choose between the module and the
 * consumable path. ShowModule looks up m_module afresh, then shows either the finished message or
 * bars, lines and button; the methods it calls for the latter rely on m_module being set. A press
 * on an unfinished module just sends an event, and the panel is redrawn when ModuleBought or
 * UnitBought arrives. Lines and bars are reused between redraws.
 */
#include "game/ui/hangar/vehicle/modules/PanelModuleInfo.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Font.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/ButtonPrice.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelModuleInfo)

void PanelModuleInfo::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("barTemplate", m_barTemplate)("content", m_content)("gridBar", m_gridBar)("grid", m_grid);
    fields("buttonBuy", m_buttonBuy)("colorCurrent", m_colorCurrent)("colorNext", m_colorNext);
    fields("btnBgrYellow", m_btnBgrYellow)("btnBgrRed", m_btnBgrRed);
    fields("colorOnYellow", m_colorOnYellow)("colorOnRed", m_colorOnRed);
}

bool PanelModuleInfo::IsUpgradeTab() const { return m_ui->CurrentSlotType() == ConsumableSlotType::Upgrade; }

void PanelModuleInfo::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::BottomItemClicked:
    case KELEvent::ConsumableBought:
    case KELEvent::BottomItemForced:
    case KELEvent::ConsumableDeath:
        // On the Upgrade and Ammunition tabs these events leave the panel as it is.
        if (!IsUpgradeTab() && m_ui->CurrentSlotType() != ConsumableSlotType::Ammunition)
            ShowConsumable();
        return;
    case KELEvent::ModuleTypeSelected:
        // The index is stored before the tab is tested, so a choice made under another tab still
        // counts at the next ShowModule.
        m_currentIndex = param.Int();
        [[fallthrough]];
    case KELEvent::ModuleBought:
    case KELEvent::UnitBought:   // also sent when a vehicle's record was loaded anew
        if (IsUpgradeTab())
            ShowModule();
        return;
    case KELEvent::MessageBoxResult:
        // Only a confirmed sale question leads to an order; a refusal or the answer to another
        // kind of box is ignored.
        if (param.Get<MessageBoxType>() == MessageBoxType::SellGoods && param.Bool())
            OrderConsumable();
        return;
    case KELEvent::BackNavigation:
        return EnableEvents(false);
    default:
        return;
    }
}

void PanelModuleInfo::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    if (IsUpgradeTab())
        OnModuleButton();
    else
        OnConsumableButton();
}

// What items and modules share

void PanelModuleInfo::ShowFace(Face face)
{
    m_gridBar->SetActive(face == Face::Module);
    m_content->View().EnableWidget("Title", face == Face::Module);
    m_content->View().EnableWidget("Space", face == Face::Module);
    m_content->View().EnableWidget("Message", face == Face::Finished);
    ShowWideCaption(face == Face::Finished);
    if (face != Face::Finished)
        return;
    // With the bars gone, the next Build finds none and makes a full set again, even for the same
    // number of levels.
    m_bars.Clear();
    KeepLines(0);
}

/// The wide caption takes the place of the short one and its price.
void PanelModuleInfo::ShowWideCaption(bool isWide)
{
    m_buttonBuy->View().EnableWidget("TextAll", isWide);
    m_buttonBuy->View().EnableWidget("Text", !isWide);
}

void PanelModuleInfo::ShowButtonFace(const Ref<Sprite>& face)
{
    m_buttonBuy->View().SetWidget("Background", face);
    // This sets the caption's colour, not its words. The face is compared with m_btnBgrRed alone,
    // so another sprite, such as the one ShowModule loads by name, gets the colour for yellow.
    m_buttonBuy->View().SetWidget("Text", face == m_btnBgrRed ? m_colorOnRed : m_colorOnYellow);
}

/// The line grows with its text.
KELView& PanelModuleInfo::ShowLine(size_t index, const std::string& name, const std::string& value)
{
    constexpr float stagger = 0.1f;   // s
    // The index may be at most the number of lines, so callers count up from zero without gaps.
    // Existing lines are refilled, which spares the redraw of each second from making them anew.
    if (index == m_items.size())
        m_items.push_back(m_content->AddChild(KELItem::ParameterShop, m_grid));
    m_items[index]->Here().SetActive(true);
    KELView& line = m_items[index]->View();
    line.SetIndex(int(index));
    // Lines are staggered by 0.1 s while the panel is still opening; once it is open, new ones get
    // no delay.
    line.SetAnimationIBDDelay(lineAppears, m_isOpened ? 0 : stagger);
    line.SetWidget("Text", name);
    line.SetWidget("Value", value);
    return line;
}

void PanelModuleInfo::KeepLines(size_t count)
{
    // Lines go from the end: with 7 lines and a count of 4, the last three are killed. Each also
    // leaves m_items, so ShowLine makes a new one when it is needed.
    for (; m_items.size() > count; m_items.pop_back())
        m_items.back()->View().Kill();
}

void PanelModuleInfo::OnChildOpen(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::ParameterShop)
        e.Sender().PlayAnimation(lineAppears);
}

void PanelModuleInfo::OnViewClose()
{
    // Reset here so that the lines are staggered again at the next opening.
    m_isOpened = false;
    m_content->View().Close();
}

void PanelModuleInfo::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller == &*m_buttonBuy && event == KELAnimationEvent::Enable)
        m_buttonBuy->View().Open();
    else if (&controller == this && event == KELAnimationEvent::Close)
        PrepareReopening();
    else if (&controller == this && event == KELAnimationEvent::Open)
    {
        // The content opens after the panel's own animation is over, and the flag is set last, so
        // lines made up to then keep their stagger.
        m_content->View().Open();
        m_isOpened = true;
    }
}

/// The ammunition window must be gone before the panel comes back.
void PanelModuleInfo::PrepareReopening()
{
    constexpr float afterAmmunition = 0.2f, buttonDelay = 0.7f;   // s
    // The delay is set even when it is 0, which clears the one left from an earlier closing with
    // the ammunition window present.
    const float delay = KELGUI::WindowExists(KELWindow::Ammunition) ? afterAmmunition : 0;
    for (KELView* view : {&m_content->View(), &m_buttonBuy->View(), &View()})
        view->SetAnimationGlobalDelay(KELAnimationEvent::Open, delay);
    m_buttonBuy->View().SetAnimationDelay(KELAnimationEvent::Open, buttonDelay);
}

// Modules

bool PanelModuleInfo::AreAllModulesMaxed() const
{
    // An empty list counts as maxed: without modules the panel shows the message for a finished
    // car, and a press opens the tree page.
    return std::ranges::all_of(m_ui->UnitModules(), [](const auto& module) { return module->IsMaxUpgrade(); });
}

void PanelModuleInfo::ShowModule()
{
    constexpr float laterAlpha = 0.5f;
    const std::vector<Ref<IUIModule>> modules = m_ui->UnitModules();
    // A negative index becomes a huge size_t and fails the test, so -1 gives no module, just like
    // an index past the end.
    m_module = size_t(m_currentIndex) < modules.size() ? modules[size_t(m_currentIndex)] : nullptr;
    View().SetWidget("Title", m_module ? m_module->Name() : "");
    m_buttonBuy->View().Enable();
    ShowButtonFace(NIMBOTools::LoadSprite("button_big_yellow"));
    // The update runs just while a delivery does; the redraw that finds it finished turns the
    // update off.
    EnableUpdate(m_module && m_module->Status() == Status::InProgress);

    if (!m_module || m_module->IsMaxUpgrade())
    {
        const bool isCarDone = AreAllModulesMaxed();
        m_content->View().SetWidget("Message", isCarDone ? "UI_MaxImprovedCar" : "UI_MaxImprovedModule");
        m_buttonBuy->View().SetWidget("TextAll", isCarDone ? "UI_ToUpgradeAnotherCar" : "UI_ToUpgradeAnotherParameter");
        return ShowFace(Face::Finished);
    }
    ShowFace(Face::Module);
    m_bars.Build(m_module->LevelsAmount(), m_barTemplate, *m_gridBar);
    // The colours go in as reached, next, later. So m_colorNext tints the levels already reached
    // and m_colorCurrent the next one, while later bars get m_colorCurrent at half opacity. Place
    // isn't called, so m_gridBar has to lay the bars out.
    m_bars.Paint(*m_module, {m_colorNext, m_colorCurrent, KELTools::SetAlpha(m_colorCurrent, laterAlpha)});
    ShowModuleLines();
    UpdateModuleButton();
}

/// The last line is always the time.
void PanelModuleInfo::ShowModuleLines()
{
    size_t count = 0;
    // The count rises just for gains that are shown, which keeps the indices free of gaps for
    // ShowLine. A gain of 12.5 reads "+12.5" and one of 12 reads "+12".
    for (const Ref<IUIParameter>& gain : m_module->UIParameters())
        if (gain->DeltaValue() > 0 && gain->ParameterName() != Setting::DefaultDamageAbsorption)
            ShowLine(count++, "UI_Parameter_" + NameOf(gain->ParameterName()), Format("+{0:0.#}", gain->DeltaValue()));
    const bool isUnderWay = m_module->Status() == Status::InProgress;
    ShowLine(count++, isUnderWay ? "UI_Delivery" : "UI_CrewTrainingTime", LevelBars::TimeText(*m_module));
    // Removes what is left from a module that had more gains than this one.
    KeepLines(count);
}

void PanelModuleInfo::UpdateModuleButton()
{
    constexpr int goldSound = 10;
    Ref<CurrencyValue> price = m_module->CurrentPrice();
    KELView& button = m_buttonBuy->View();
    NIMBOTools::ShowPriceInfo(*button.GetWidget("Icon"), *button.GetWidget("Value"), *price);
    button.SetWidget("Text", m_module->Status() == Status::InProgress ? "UI_Quicken" : "UI_ToUpgrade");
    m_buttonBuy->SetSound(price->IsSilver() ? silverSound : goldSound);
}

/// The price of speeding up falls with the time. Both are shown anew each second, so that they agree with the server.
void PanelModuleInfo::UpdateEventHandler(KELUpdateType type)
{
    // The tab can change while the update is still on; without this test the module would be drawn
    // over an item.
    if (type == KELUpdateType::Sec1 && IsUpgradeTab())
        ShowModule();
}

void PanelModuleInfo::OnModuleButton()
{
    // This comes before the null test, since with an empty list there is no module but the press
    // must still lead to the tree.
    if (AreAllModulesMaxed())
        return NIMBOManager::Layout(VNPage::Tree);
    if (!m_module)
        return;
    // The same event goes out for an upgrade and for speeding up a delivery. Nothing is redrawn
    // here.
    if (!m_module->IsMaxUpgrade())
        return KELGUI::Event(KELEvent::BuyModule, {m_module->Type()});

    const std::vector<Ref<IUIModule>> modules = m_ui->UnitModules();
    // Finds the first unfinished module: if 0 and 1 are maxed and 2 is not, the index becomes 2.
    // One must exist, because the case where all are maxed has returned above.
    m_currentIndex =
        int(std::ranges::find_if_not(modules, [](const auto& one) { return one->IsMaxUpgrade(); }) - modules.begin());
    ShowModule();
    KELGUI::Event(KELEvent::ForceSelectItemBottom, {m_currentIndex, ConsumableSlotType::Upgrade});
}
}
