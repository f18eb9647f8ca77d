#pragma once

#include "game/core/values/Clamper.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class INotification;
enum class NotificationState : int;

/// The way to the upgrades: a wrench that pulses as long as the car can be improved. Its badge tells how far an upgrade
/// is, that one is finished, or that more are possible.
class UpgradesButton final : public VNController
{
public:
    /// Call it when another car was chosen.
    void ShowCar();
    void ShowBadge(const INotification& note);
    void ShowProgress();   // of the running upgrade

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    struct Animation;

    bool CanUpgrade() const;
    void ShowWrench();
    void Pulse();

    engine::Ref<VNController> m_badge;
    NotificationState m_badgeState{};
    Clamper m_timeLeft{0, 0, 0};   // s, of the running upgrade
};
}
