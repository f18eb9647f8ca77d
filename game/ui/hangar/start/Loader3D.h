#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Tween.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/ui/framework/pages/ILoader3D.h"

namespace KV
{
/// The scenery behind the start-up windows. It stays until the hangar is laid out and comes back on the way from a
/// battle to the hangar.
class Loader3D final : public engine::Component, public virtual IKELEventHandler, public virtual ILoader3D
{
public:
    void AdjustResolution(float coeff) override;
    void Activate(bool active);
    /// Shows the gears and starts them turning, or stops and hides them.
    void ShowGears(bool show);

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OnLayoutRequest(const KELParams& param);
    void FollowScreen();

    std::vector<engine::Ref<engine::SceneObject>> m_scale;   // objects that AdjustResolution stretches
    std::vector<engine::Ref<engine::SceneObject>> m_gears;
    std::vector<engine::Tween> m_tweens;
};
}
