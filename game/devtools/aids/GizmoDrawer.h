#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/World.h"
#include "game/interfaces/devtools/IGizmos.h"

namespace KV
{
/// Shows spawn points, bases' radii, crit zones, locks and the like. A battle has one when the setting "debug.gizmos"
/// is "on"; only with --development is anything drawn.
class GizmoDrawer final : public engine::Component
{
public:
    void StepLate() override
    {
        for (const engine::Ref<IGizmos>& owner : engine::FindAll<IGizmos>(engine::Inactive::Skip))
            owner->DrawGizmos();
    }
};
}
