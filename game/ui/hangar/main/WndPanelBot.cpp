#include "game/ui/hangar/main/WndPanelBot.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/LowerPanels.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"

using namespace engine;

// The cards are in WndPanelBotItems.cpp.
namespace KV
{
ENGINE_CLASS(WndPanelBot)

struct WndPanelBot::Animation
{
    // Of the panel
    static constexpr auto widen = KELAnimationEvent::Custom1;
    static constexpr auto narrow = KELAnimationEvent::Custom2;
    static constexpr auto narrowAtOnce = KELAnimationEvent::Custom3;
    // Of the upgrades button
    static constexpr auto pulseOut = KELAnimationEvent::Custom2;
    static constexpr auto pulseBack = KELAnimationEvent::Custom3;
    static constexpr auto rest = KELAnimationEvent::Custom4;
};

void WndPanelBot::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("scrollRect", m_scrollRect)("grid", m_grid);
    fields("btnUpgrades", m_btnUpgrades)("btnBattle", m_btnBattle)("notificator", m_notificator);
    fields("scrollBar", m_scrollBar)("margin", m_margin)("scroll", m_scroll)("showPopupAt", m_showPopupAt);
    fields.Operation("OnScroll", this, &WndPanelBot::OnScroll);
}

void WndPanelBot::Init()
{
    ShowUpgrades();
    ShowVehicles();
    m_scrollRect->View().Open();
    if (NIMBOManager::IsGamepad())
        m_btnUpgrades->JoyFocus();
    else if (Ref<KELWidget> frame = m_scrollBar->View().GetWidget("JoyFrame"))
        frame->SetScale({0, 0});

    m_btnUpgrades->View().PlayAnimation(Animation::rest);
    PulseUpgrades();
}

void WndPanelBot::StepDestroy()
{
    VNController::StepDestroy();
    if (m_scrolling)
        m_scrolling->Kill();
}

void WndPanelBot::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::Page:
        return OnPage(param.Get<VNPage>(0), param.Get<VNPage>(1));
    case KELEvent::ShopTab:
        return ShowTab(param.Get<ConsumableSlotType>());
    case KELEvent::ShopSlotClicked:
        return PickSuitableForCurrentSlot();
    case KELEvent::DataInited:
    case KELEvent::SlotBought:
        return ShowVehicles();
    case KELEvent::PlatformUserPreLoginned:
        m_first = true;   // the same car of another player is a new choice
        return;
    case KELEvent::UnitBought:
        if (m_mode == ConsumableSlotType::None && View().IsEnabled())
            UpdateItems();
        return;
    case KELEvent::ConsumableBought:
    case KELEvent::ConsumableDeath:
        return RefreshConsumables(param);
    case KELEvent::ModuleBought:
        if (HasItem(m_currentIndex))
            KELGUI::Event(KELEvent::BottomItemClicked, {m_currentIndex, m_content[size_t(m_currentIndex)]});
        return;
    case KELEvent::NotificationUpdate:
        if (Ref<INotification> note = param.Get<INotification>())
            UpdateNotification(*note);
        return;
    case KELEvent::BankSpecialTransition:
        return OpenShopForOffer(param.Int() == 1 ? ConsumableSlotType::BodyKits : ConsumableSlotType::Camouflages);
    case KELEvent::ForceSelectItemBottom:
        if (param.Get<ConsumableSlotType>() == ConsumableSlotType::Upgrade && HasItem(param.Int()))
            m_items[size_t(param.Int())]->View().Click();
        return;
    default:
        return;
    }
}

// Pages

void WndPanelBot::OnPage(VNPage page, VNPage previous)
{
    switch (LowerPanelsOn(page))
    {
    case LowerPanels::Shown:
        return BackToHangar(previous);
    case LowerPanels::Hidden:
        return View().Disable();
    case LowerPanels::Shop:
        EnableButtons(false);
        return page == VNPage::Shop ? ChangePanelSize(BottomPanelMode::Full, false) : m_scrollRect->View().Disable();
    case LowerPanels::Unchanged:
        return;
    }
}

/// Follows the bank's offer of paints or decals. The equipment window can't: the bank has closed it, and it has cards
/// for supplies only.
void WndPanelBot::OpenShopForOffer(ConsumableSlotType type)
{
    constexpr float bankCloses = 0.6f;   // s
    DelayedFunction(bankCloses,
        [slot = m_maindata->Slots().IdOf(type, 0)] { KELGUI::Event(KELEvent::EquipmentSlotSelected, {slot}); });
}

void WndPanelBot::BackToHangar(VNPage previous)
{
    View().Enable();
    EnableButtons(true);
    ChangePanelSize(BottomPanelMode::Clamp, previous != VNPage::Shop);
    m_scrollRect->View().Enable();
    if (m_ui->DataExists())
        ShowVehicles();
}

void WndPanelBot::EnableButtons(bool enable)
{
    for (const Ref<VNController>& button : {m_btnBattle, m_btnUpgrades})
        button->View().Perform(enable ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void WndPanelBot::ChangePanelSize(BottomPanelMode mode, bool instant)
{
    if (std::exchange(m_panelSize, mode) == mode)
        return;
    if (mode == BottomPanelMode::Full)
        View().PlayAnimation(Animation::widen);
    else
        View().PlayAnimation(instant ? Animation::narrowAtOnce : Animation::narrow);
}

void WndPanelBot::ShowVehicles() { ShowTab(ConsumableSlotType::None); }

void WndPanelBot::SetMode(ConsumableSlotType mode) { ShowTab(mode); }

/// The ammunition tab lists the vehicles, without free slots.
void WndPanelBot::ShowTab(ConsumableSlotType type)
{
    const bool isAmmunition = type == ConsumableSlotType::Ammunition;
    m_enableSlots = !isAmmunition;
    m_mode = isAmmunition ? ConsumableSlotType::None : type;
    UpdateItems();
}

void WndPanelBot::RefreshConsumables(const KELParams& param)
{
    const auto changed = param.Get<std::vector<Ref<IUIConsumable>>>();
    if (m_mode == ConsumableSlotType::None)
    {
        for (const Ref<IUIConsumable>& consumable : changed)
            if (m_currentItem && consumable->SlotType() == ConsumableSlotType::Ammunition)
                m_currentItem->UpdateUI();
        return;
    }
    if (!param.Contains<std::vector<Ref<IUIConsumable>>>())
        return;
    for (int i = 0; i < int(m_items.size()); ++i)
    {
        const int id = m_content[size_t(i)]->ID();
        auto found =
            std::ranges::find_if(changed, [=](const Ref<IUIConsumable>& consumable) { return consumable->ID() == id; });
        if (found != changed.end())
            SetItem(i, *found);
        else
            m_items[size_t(i)].As<ItemBottom>()->UpdateUI();
    }
}

// Upgrades

bool WndPanelBot::CanUpgrade() const
{
    Ref<IUIUnit> unit = m_ui->CurrentUnit();
    return unit && !unit->FullModulesUpgrade();
}

void WndPanelBot::ShowUpgrades()
{
    if (!m_ui->CurrentUnit())
        return;
    m_btnUpgrades->View().EnableWidget("ImageFull", !CanUpgrade());
    m_btnUpgrades->View().EnableWidget("Image", CanUpgrade());
}

/// The upgrades button pulses as long as there is something to upgrade.
void WndPanelBot::PulseUpgrades()
{
    KELView& button = m_btnUpgrades->View();
    auto isPlaying = [&](KELAnimationEvent event) { return button.GetSet(event) && button.GetSet(event)->IsPlaying(); };
    if (CanUpgrade() && !isPlaying(Animation::pulseOut) && !isPlaying(Animation::pulseBack))
        button.PlayAnimation(Animation::pulseOut);
}

void WndPanelBot::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (!m_btnUpgrades || &controller != &*m_btnUpgrades || !CanUpgrade())
        return;
    if (event == Animation::pulseOut)
        controller.View().PlayAnimation(Animation::pulseBack);
    else if (event == Animation::pulseBack)
        controller.View().PlayAnimation(Animation::pulseOut);
}

void WndPanelBot::UpdateNotification(const INotification& note)
{
    KELDebug::Log(KELDebug::Source::Temp, "NotificationUpdate {0} {1} {2} {3} {4}", note.Type(), note.State(),
        note.FloatValue(), note.IntValue(), note.ClamperValue() ? note.ClamperValue()->ToString() : "");
    if (note.Type() != NotificationType::Module)
        return;
    EnableUpdate(true);

    using enum NotificationState;
    m_notifState = note.State();
    KELView& badge = m_notificator->View();
    const bool isInProgress = m_notifState == InProgress;
    badge.SetWidget("Value", m_notifState == Warning ? "!" : "");
    badge.EnableWidget("Icon", m_notifState == Default);
    badge.EnableWidget("Percent", isInProgress);
    if (!isInProgress)
        badge.SetWidget("Image", m_notifState == Inactive ? 0.f : 1.f);
    if (m_notifState == Inactive)
        return badge.Close();
    badge.Open();
    if (isInProgress)
    {
        m_moduleUpgradeTime = *note.ClamperValue();
        UpdateNotificator();
    }
}

void WndPanelBot::UpdateNotificator()
{
    const float done = 1 - m_moduleUpgradeTime.Percent();
    KELView& badge = m_notificator->View();
    badge.SetWidget("Image", Limit01(done));
    badge.SetWidget("Percent", std::to_string(Rounded(done * 100)) + "%");
    if (m_moduleUpgradeTime.Minimum())
    {
        badge.SetWidget("Value", "!");
        badge.SetWidget("Percent", "");
    }
}

void WndPanelBot::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Sec1)
        return;
    ShowUpgrades();
    m_moduleUpgradeTime.SetCurrent(m_moduleUpgradeTime.Current() - 1);
    if (m_notifState == NotificationState::InProgress)
        UpdateNotificator();
    else
        EnableUpdate(false);
}
}
