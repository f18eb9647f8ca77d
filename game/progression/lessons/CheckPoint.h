/*
 * Joins three roles in one scene component: the checkpoint that lessons show and test, an
 * indicator, and a source of gizmos. The lessons reach it through ICheckPoint, while
 * CheckPointDisablingAnimation listens to its event. One radius serves both the test and the drawn
 * sphere, so the gizmo shows the real reach.
 */
#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"
#include "game/interfaces/progression/tutorial/ICheckPoint.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/IIndicator.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class IEffects;

/// A marked place to drive through. It is hidden until the tutorial shows it.
class CheckPoint final : public engine::Component,
                         public virtual ICheckPoint,
                         public virtual IIndicator,
                         public IGizmoSource
{
public:
    // Raised by SetActive only on a change from active to inactive; hiding it twice raises it
    // once.
    engine::Action<> CheckPointDisabledEvent;   // just before it is hidden

    int ID() const override { return m_id; }
    engine::Ref<engine::SceneObject> Transform() const override;
    void SetActive(bool active) override;
    void Apply() override;
    bool Check(engine::Vec3 position) const override;

    TypeMapIndicator CurrentTypeMapIndicator() const override { return TypeMapIndicator::Common; }
    bool IsHidden() const override { return false; }
    engine::Vec3 Position() const override;
    bool IsMine() const override { return false; }

    void DrawGizmos(Gizmos& gizmos) const override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    // CheckPointsLesson visits checkpoints in ascending order of this number.
    int m_id = 0;
    float m_radius = 5;
    // A negative number means no effect; 0 and above are passed to Play.
    int m_effect = -1;   // played when it is reached
    engine::Ref<engine::SceneObject> m_effectPivot;   // none: its own object

    engine::Injected<IEffects> m_effects;
};
}
