#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"

namespace engine
{
class Material;
class Texture;
}

namespace KV
{
ENGINE_ENUM(DecalType, Simple = 0, Tesselated = 1)

/// The settings of a box-shaped decal, whose size is its object's scale. Nothing in the game draws it.
class SimpleDecal final : public engine::Component, public virtual IGizmoSource
{
public:
    engine::Ref<engine::Material> material;
    engine::Ref<engine::Texture> sprite;
    float maxAngle = 90;
    float pushDistance = 0.005f;
    engine::LayerMask affectedLayers = engine::Layers::All;
    std::vector<engine::Ref<engine::SceneObject>> affectedObjects;
    DecalType decalType = DecalType::Tesselated;
    std::array<float, 16> oldMatrix{};   // the pose and scale at which an editing tool last built it
    engine::Vec3 oldScale;

    engine::Bounds GetBounds() const;

    void Fields(engine::FieldList& fields) override;
    void DrawGizmos(Gizmos& gizmos) const override;
};
}
