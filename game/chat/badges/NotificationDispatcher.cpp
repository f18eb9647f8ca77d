/*
 * Turns messages about the profile, pages, windows and upgrades into badge changes, and announces
 * them to its subscribers. StepCreate builds the badges by kind, StepStart subscribes, and Init
 * then loads the saved states once the profile is there. From then on Reaction passes each message
 * to its handler, and announcements go out through ShowNotification. The module badge needs extra
 * care, because its state and timer depend on which vehicle is selected.
 */
#include "game/chat/badges/NotificationDispatcher.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleModules.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NotificationDispatcher)

namespace
{
/// The timer of the vehicle's running upgrade, or zero.
Ref<Clamper> UpgradeTimerOf(const Ref<IUnitHangar>& unit)
{
    // A null vehicle gives None as well, so the second line never dereferences it.
    const ModuleType waiting = unit ? unit->WaitingModuleType() : ModuleType::None;
    return waiting == ModuleType::None ? New<Clamper>() : unit->Modules().Item(waiting).ProgressTime();
}
}

void NotificationDispatcher::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("notifications", m_notifications);
}

void NotificationDispatcher::StepCreate()
{
    for (const Notification& listed : m_notifications)
    {
        // The badge is a copy, so later changes leave the listed entry alone.
        Ref<Notification> badge = New<Notification>(listed);
        badge->Init(*m_mainData);
        if (!m_notifDict.Add(badge->Type(), badge))
            Log::Error("there are two badges of the kind " + NameOf(badge->Type()), this);
    }
}

void NotificationDispatcher::StepStart()
{
    // The interface hears this node's events, and this node hears the interface's; the two
    // subscriptions are separate.
    AddSubscriber(*m_ui);
    m_ui->AddSubscriber(*this);
    m_store->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    m_mainData->AddSubscriber(*this);
    if (m_profile->Inited())   // it is made with the player's vehicles, too late to hear of that update
        Init();
}

void NotificationDispatcher::StepDestroy()
{
    m_ui->RemoveSubscriber(*this);
    m_store->RemoveSubscriber(*this);
    m_profile->RemoveSubscriber(*this);
    m_mainData->RemoveSubscriber(*this);
}

void NotificationDispatcher::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ProfileUpdated:
        // Later profile updates must not load again, as that would replace the states held in
        // memory.
        if (!m_profileInited)
            Init();
        return;
    case Message::Page:
        return OnPage(PickByValue<VNPage>(parameters));
    case Message::WindowAppeared:
        return OnWindowAppeared(PickByValue<KELWindow>(parameters));
    case Message::Notification:
        return OnNotification(parameters);
    case Message::UnitHangarSelectedConfirmed:
        // Stored before the refresh, which does nothing without a confirmed vehicle.
        m_selectedUnit = m_mainData->GetUnitHangar(PickByValue<int>(parameters));
        return RefreshModuleBadge();
    default:
        return;
    }
}

/// Without a vehicle it is tried again at the profile's next update.
void NotificationDispatcher::Init()
{
    for (const auto& [type, badge] : m_notifDict)
    {
        badge->Load();
        if (!badge->IsModule())
            continue;
        Ref<IUnitHangar> unit = m_mainData->SelectedHangarUnit();
        // Leaves m_profileInited false, so the next update repeats the whole loop, including
        // badges already loaded.
        if (!unit)
            return;
        badge->SetClamper(UpgradeTimerOf(unit));
    }
    m_profileInited = true;
}

/// The warning ends when the player opens the upgrades, or comes back to the hangar's page.
void NotificationDispatcher::OnPage(VNPage page)
{
    Ref<Notification> badge = m_notifDict.Get(NotificationType::Module);
    if (!badge)
        return;
    if (page == VNPage::Upgrades)
    {
        // Only clears the mark; the module badge is announced again on the hangar's page.
        if (Ref<IUnitHangar> unit = m_mainData->SelectedHangarUnit())
            badge->SetWarning(unit->ID(), false);
    }
    else if (page == VNPage::Hangar && m_selectedUnit)
    {
        // Cleared before the refresh, so that the announced badge no longer reports the warning.
        if (badge->State() == NotificationState::Warning)
            badge->SetWarning(m_selectedUnit->ID(), false);
        RefreshModuleBadge();
    }
}

void NotificationDispatcher::OnWindowAppeared(KELWindow window)
{
    // A window that stands in both lists of a badge clears it, since that test comes first.
    for (const auto& [type, badge] : m_notifDict)
        if (badge->IsClearedBy(window))
        {
            badge->SetState(NotificationState::Default);
            // The module badge derives its state, so it is announced with whatever State() now
            // gives, not necessarily Default.
            if (badge->IsModule())
                RefreshModuleBadge();
        }
        else if (badge->IsShownBy(window))
            ShowNotification(*badge, badge->State(), true);
}

void NotificationDispatcher::OnNotification(const Params& parameters)
{
    Ref<Notification> badge = m_notifDict.Get(PickByValue<NotificationType>(parameters));
    const NotificationState state = PickByValue<NotificationState>(parameters);
    if (!badge)
        return;
    if (badge->IsModule())
    {
        // Such messages end here, before any warning is recorded.
        if (PickByName<Message::Notification, bool>(parameters, "isBoosted") ||
            PickByName<Message::Notification, bool>(parameters, "hasJustStarted"))
            return;
        const int unitID = PickByValue<int>(parameters);
        // Recorded before the test of the selection, so a vehicle in the background keeps its
        // warning until it is selected. Only the announcement is limited to the selected one.
        if (state == NotificationState::Warning)
            badge->SetWarning(unitID, true);
        Ref<IUnitHangar> selected = m_mainData->SelectedHangarUnit();
        if (!selected || selected->ID() != unitID)
            return;
    }
    ShowNotification(*badge, state, true);
}

void NotificationDispatcher::ShowNotification(Notification& badge, NotificationState state, bool store)
{
    // The timer is fetched anew each time, since the selection or the running upgrade may have
    // changed, and before the event, so that subscribers read the right progress.
    if (badge.IsModule())
        badge.SetClamper(UpgradeTimerOf(m_mainData->SelectedHangarUnit()));
    if (store)
        badge.SetState(state);
    // The event carries the badge and not the state argument, which matters only when it is
    // stored.
    Event(Message::NotificationUpdate, {Ref(badge)});
}

void NotificationDispatcher::RefreshModuleBadge()
{
    Ref<Notification> badge = m_notifDict.Get(NotificationType::Module);
    if (!badge)
        return;
    KELDebug::Log(KELDebug::Source::Temp, "Refresh {0} type {1} state is {2}",
        m_selectedUnit ? m_selectedUnit->Name() : "(null)", badge->Type(), badge->State());
    // Nothing is stored, because the state passed here was itself derived from the vehicle.
    if (m_selectedUnit)
        ShowNotification(*badge, badge->State(), false);
}
}
