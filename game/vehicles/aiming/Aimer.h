#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/devtools/IGizmos.h"
#include "game/interfaces/vehicles/ISight.h"

namespace KV
{
class ICollidersContainer;
class IMainCamera;
class IUnitBehaviour;

/// The gun sight: it follows the point where the barrel's line ends, and turns green on an enemy.
class Aimer final : public NodeSenderBase, public virtual ISight, public virtual IGizmos
{
public:
    engine::Vec3 Position() const override { return m_hitPoint; }
    float Percent() const override { return 1; }
    engine::Colour ColorSight() const override { return m_color; }

    /// An object that follows the sight, for things to hang on. It is made at the first call.
    engine::SceneObject& Point();
    engine::SceneObject& ShootPoint() const;

    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepLate() override;   // after all moves: a ray between them makes physics update its shapes once more

private:
    float m_maxAimDistance = 1500;
    engine::LayerMask m_mask;   // empty: the camera's

    engine::Ref<IUnitBehaviour> m_unit;
    engine::Vec3 m_hitPoint;
    engine::Ref<engine::SceneObject> m_point;
    engine::Colour m_color = engine::Colour::White;

    engine::Injected<IMainCamera> m_mainCamera;
    engine::Injected<ICollidersContainer> m_collidersContainer;
};
}
