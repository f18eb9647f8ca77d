#pragma once

#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/VehicleChoice.h"

namespace engine
{
class DropDown;
}

namespace KV
{
class IAdvertisingController;
class RewardData;

/// A card of the rewarded-video window: one reward, with the button to watch a video for it or, after that, to take it.
class ItemModule final : public VNController
{
public:
    /// The reward, and "red" while it is still to be earned or "green". Acts at once.
    using VNController::Setup;
    void Setup(KELParams& param) override;
    void ShowState(bool isEarned);
    /// After a claim that has failed, it can be taken again.
    void ShowTaken(bool isTaken);
    void DisableButtons();
    /// Takes a reward whose video was watched, unless the player has tried it himself. Returns whether it did.
    bool TakeEarned();
    /// Moves the gamepad's focus to the button that is shown.
    void FocusButton();

    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void FillVehicles();
    void ShowReward();
    void Take();

    engine::Ref<engine::DropDown> m_dropdown;
    engine::Ref<VNController> m_btnAct;
    engine::Ref<VNController> m_btnVideo;
    engine::Colour m_green, m_red;

    engine::Ref<RewardData> m_reward;
    bool m_wasClaimed = false;   // perhaps in vain
    VehicleChoice m_vehicles;
    engine::Injected<IAdvertisingController> m_advertisingController;
};
}
