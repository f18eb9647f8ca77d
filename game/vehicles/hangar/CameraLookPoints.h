#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Where the hangar's camera flies to for a close view.
struct CamLookPoint
{
    engine::Ref<engine::SceneObject> LookPoint;   // its forward direction is that of the view
    engine::Ref<engine::SceneObject> Pivot;   // its local z, negated, is the camera's distance

    void Fields(engine::FieldList& fields);
};

/// Stands on a vehicle model's child "CamLookPoints" when its points are no children of that.
class CameraLookPoints final : public engine::Component
{
public:
    CamLookPoint Engine, Cannon, Reloader, Armor, Tracks, Decal;

    const CamLookPoint& For(const std::string& name) const;   // one of the names above

    void Fields(engine::FieldList& fields) override;
};
}
