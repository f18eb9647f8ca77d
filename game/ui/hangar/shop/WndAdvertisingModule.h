#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IAdvertisingController;
class ItemModule;
enum class AdvertisingSwowStatus : int;

/// Offers the rewards for watching videos after a battle, and shows how each video and claim went.
class WndAdvertisingModule final : public VNController
{
public:
    /// Whether a forced video is playing, which earns all rewards.
    void OnSetup(KELParams& param) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    /// Whoever has watched gets his reward, whichever way he leaves.
    void OnViewClose() override;
    void Fields(engine::FieldList& fields) override;

private:
    void OnVideoOutcome(AdvertisingSwowStatus status);

    engine::Ref<VNController> m_content;
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_data;

    std::vector<engine::Ref<ItemModule>> m_items;
    engine::Ref<ItemModule> m_pressed;   // the card whose button was pressed last
    engine::Injected<IAdvertisingController> m_advertisingController;
};
}
