/*
 * Drives the wrench and its badge from two sources. The current car decides which wrench image is
 * shown and whether it pulses; a notification passed to ShowBadge decides the badge. For a running
 * upgrade the remaining time is copied from the notification and counted down here each second,
 * which redraws the progress without a new notification.
 */
#include "game/ui/hangar/main/UpgradesButton.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UpgradesButton)

struct UpgradesButton::Animation
{
    static constexpr auto pulseOut = KELAnimationEvent::Custom2;
    static constexpr auto pulseBack = KELAnimationEvent::Custom3;
    static constexpr auto rest = KELAnimationEvent::Custom4;
};

void UpgradesButton::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("badge", m_badge);
}

void UpgradesButton::Init()
{
    View().PlayAnimation(Animation::rest);
    ShowCar();
}

// The wrench

void UpgradesButton::ShowCar()
{
    ShowWrench();
    Pulse();
}

bool UpgradesButton::CanUpgrade() const
{
    Ref<IUIUnit> car = m_ui->CurrentUnit();
    return car && !car->FullModulesUpgrade();
}

void UpgradesButton::ShowWrench()
{
    // Without a car CanUpgrade is false too, which would show the full image.
    if (!m_ui->CurrentUnit())
        return;
    View().EnableWidget("ImageFull", !CanUpgrade());
    View().EnableWidget("Image", CanUpgrade());
}

void UpgradesButton::Pulse()
{
    auto isPlaying = [this](
                         KELAnimationEvent event) { return View().GetSet(event) && View().GetSet(event)->IsPlaying(); };
    // A running pulse is not restarted. The two animations then alternate through
    // OnViewAnimationCompleted until CanUpgrade is false, and after that it takes another call to
    // start them.
    if (CanUpgrade() && !isPlaying(Animation::pulseOut) && !isPlaying(Animation::pulseBack))
        View().PlayAnimation(Animation::pulseOut);
}

void UpgradesButton::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller != this || !CanUpgrade())
        return;
    if (event == Animation::pulseOut)
        View().PlayAnimation(Animation::pulseBack);
    else if (event == Animation::pulseBack)
        View().PlayAnimation(Animation::pulseOut);
}

// The badge

void UpgradesButton::ShowBadge(const INotification& note)
{
    // Updates are switched on for each state. Outside InProgress the next one-second tick
    // refreshes the wrench and switches them off again.
    EnableUpdate(true);

    using enum NotificationState;
    m_badgeState = note.State();
    KELView& badge = m_badge->View();
    const bool isInProgress = m_badgeState == InProgress;
    badge.SetWidget("Value", m_badgeState == Warning ? "!" : "");
    badge.EnableWidget("Icon", m_badgeState == Default);
    badge.EnableWidget("Percent", isInProgress);
    if (!isInProgress)
        badge.SetWidget("Image", m_badgeState == Inactive ? 0.f : 1.f);
    if (m_badgeState == Inactive)
        return badge.Close();
    badge.Open();
    if (isInProgress)
    {
        // A notification in progress must bring a clamper value, as it is dereferenced here.
        m_timeLeft = *note.ClamperValue();
        ShowProgress();
    }
}

void UpgradesButton::ShowProgress()
{
    // With a quarter of the time left, Percent gives 0.25, done is 0.75 and the label says 75%.
    const float done = 1 - m_timeLeft.Percent();
    KELView& badge = m_badge->View();
    badge.SetWidget("Image", Limit01(done));
    badge.SetWidget("Percent", std::to_string(Rounded(done * 100)) + "%");
    if (m_timeLeft.Minimum())
    {
        badge.SetWidget("Value", "!");
        badge.SetWidget("Percent", "");
    }
}

void UpgradesButton::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Sec1)
        return;
    // An upgrade may have finished since the last tick, so the wrench is refreshed along with the
    // badge.
    ShowWrench();
    m_timeLeft.SetCurrent(m_timeLeft.Current() - 1);
    if (m_badgeState == NotificationState::InProgress)
        ShowProgress();
    else
        EnableUpdate(false);
}

/// Whoever goes to the upgrades has seen that one is finished.
void UpgradesButton::OnViewClick(const KELViewEventArgs& e)
{
    VNController::OnViewClick(e);
    if (!m_timeLeft.Minimum())
        return;
    m_badge->View().EnableWidget("Icon", true);
    m_badge->View().SetWidget("Value", "");
}
}
