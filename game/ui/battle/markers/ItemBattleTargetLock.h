#pragma once

#include "game/core/values/Clamper.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
}

namespace KV
{
class BattleDataContainer;
class IBattleController;
class IMainCamera;
class ISight;

/// Corner marks around the vehicle that the player aims at, in the colour of his sight.
class ItemBattleTargetLock final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void UpdateLockedTarget();
    /// In canvas units.
    engine::Rectangle GetScreenRect(const engine::Bounds& bounds) const;
    void SetCornersSize(int size);

    engine::Ref<engine::SceneObject> m_targetRectTransform;   // the frame; its pivot is its lower left corner
    std::vector<engine::Ref<engine::Image>> m_corners;
    Clamper m_cornersSize{10, 40, 40};

    engine::Ref<ISight> m_sight;
    engine::Injected<IMainCamera> m_mainCamera;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<BattleDataContainer> m_battleDataContainer;
};
}
