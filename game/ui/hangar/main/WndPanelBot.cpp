#include "game/ui/hangar/main/WndPanelBot.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/IUIConsumable.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"

using namespace engine;

// The cards are in WndPanelBotItems.cpp.
namespace KV
{
ENGINE_CLASS(WndPanelBot)

void WndPanelBot::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("scrollRect", m_scrollRect)("grid", m_grid);
    fields("btnUpgrades", m_btnUpgrades)("btnBattle", m_btnBattle)("notificator", m_notificator);
    fields("scrollBar", m_scrollBar);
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

    m_btnUpgrades->View().PlayAnimation(KELAnimationEvent::Custom4);
    if (CanUpgrade())
        m_btnUpgrades->View().PlayAnimation(KELAnimationEvent::Custom2);
}

void WndPanelBot::StepDestroy()
{
    VNController::StepDestroy();
    for (const Tween& tween : m_tweens)
        tween.Kill();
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
    case KELEvent::ConsumableBought:
    case KELEvent::ConsumableDeath:
        return RefreshConsumables(param);
    case KELEvent::ModuleBought:
        if (m_currentIndex != -1)
            KELGUI::Event(KELEvent::BottomItemClicked, {m_currentIndex, m_content[size_t(m_currentIndex)]});
        return;
    case KELEvent::NotificationUpdate:
        if (Ref<INotification> note = param.Get<INotification>())
            UpdateNotification(*note);
        return;
    case KELEvent::ForceSelectItemBottom:
        if (const int index = param.Int();
            param.Get<ConsumableSlotType>() == ConsumableSlotType::Upgrade && index >= 0 && index < int(m_items.size()))
            m_items[size_t(index)]->View().Click();
        return;
    default:
        return;
    }
}

// Pages

void WndPanelBot::OnPage(VNPage page, VNPage previous)
{
    using enum VNPage;
    static const std::set<VNPage> withoutPanel = {
        Tree, Settings, MatchMaker, Tasks, Donation, Stat, DailyBonus, Chat, OurGames, Ranks, Map};
    if (withoutPanel.contains(page))
        View().Disable();
    else if (page == Upgrades || page == Shop)
    {
        EnableButtons(false);
        if (page == Shop)
            ChangePanelSize(BottomPanelMode::Full, false);
        else
            m_scrollRect->View().Disable();
    }
    else if (page == Hangar)
        BackToHangar(previous);
}

void WndPanelBot::BackToHangar(VNPage previous)
{
    using enum VNPage;
    static const std::set<VNPage> withoutPanel = {
        Tree, Settings, MatchMaker, Tasks, Stat, Rating, Chat, Clan, Ranks, Map, Social, Mail};
    static const std::set<VNPage> withoutAll = {Donation, DailyBonus, OurGames};
    if (withoutPanel.contains(previous) || withoutAll.contains(previous))
        View().Enable();
    if (!withoutPanel.contains(previous))
        EnableButtons(true);

    ChangePanelSize(BottomPanelMode::Clamp, previous != Shop);
    m_scrollRect->View().Enable();
    if (m_ui->DataExists())
        ShowVehicles();
}

void WndPanelBot::EnableButtons(bool enable)
{
    for (const Ref<VNController>& button : {m_btnBattle, m_btnUpgrades})
        if (enable)
            button->View().Enable();
        else
            button->View().Disable();
}

void WndPanelBot::ChangePanelSize(BottomPanelMode mode, bool instant)
{
    if (std::exchange(m_panelSize, mode) == mode)
        return;
    if (mode == BottomPanelMode::Full)
        View().PlayAnimation(KELAnimationEvent::Custom1);
    else
        View().PlayAnimation(instant ? KELAnimationEvent::Custom3 : KELAnimationEvent::Custom2);
}

void WndPanelBot::ShowVehicles() { ShowTab(ConsumableSlotType::None); }

void WndPanelBot::SetMode(ConsumableSlotType mode) { ShowTab(mode); }

/// Ammunition is bought for a vehicle: then only these are listed.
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

/// The button moves one way and the other as long as there is something to upgrade.
void WndPanelBot::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller != &*m_btnUpgrades || !CanUpgrade())
        return;
    if (event == KELAnimationEvent::Custom2)
        controller.View().PlayAnimation(KELAnimationEvent::Custom3);
    else if (event == KELAnimationEvent::Custom3)
        controller.View().PlayAnimation(KELAnimationEvent::Custom2);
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
