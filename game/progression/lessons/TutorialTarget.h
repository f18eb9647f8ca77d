#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"
#include "game/interfaces/progression/tutorial/ITutorialTarget.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/IIndicator.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class IBattleTutorial;

/// A thing on the tutorial's map that steps refer to by its id. It can be marked on the minimap.
class TutorialTarget final : public engine::Component,
                             public virtual ITutorialTarget,
                             public virtual IIndicator,
                             public IGizmoSource
{
public:
    int ID() const override { return m_id; }
    engine::Ref<engine::SceneObject> Root() const override;
    void SetActive(bool active) override;
    void Complete() override;

    TypeMapIndicator CurrentTypeMapIndicator() const override { return TypeMapIndicator::Common; }
    bool IsHidden() const override { return false; }
    engine::Vec3 Position() const override;
    bool IsMine() const override { return true; }

    void DrawGizmos(Gizmos& gizmos) const override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    int m_id = -1;
    engine::Ref<engine::SceneObject> m_root;   // holds its checkpoints; none: its own object
    bool m_disableOnStart = false;
    bool m_disableOnComplete = false;

    engine::Injected<IBattleTutorial> m_battleTutorial;
};
}
