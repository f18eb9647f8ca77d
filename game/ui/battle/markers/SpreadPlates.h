#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IBattleController;
class IMainCamera;
class IUI;

/// Keeps the plates of the vehicle markers below it apart while the cars are close together. Each marker stays on its
/// car; its child "Lifted", which holds the plate, rises until no plate lies under it. Plates in front of the player's
/// own car fade.
class SpreadPlates final : public engine::Component
{
public:
    void StepLate() override;

private:
    struct Plate;
    /// On the canvas.
    struct Circle
    {
        engine::Vec2 middle;
        float radius;
    };
    std::optional<Circle> OwnCar() const;   // none while the player has no car

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainCamera> m_mainCamera;
    engine::Injected<IUI> m_ui;
};
}
