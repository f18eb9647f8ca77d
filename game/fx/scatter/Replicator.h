#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/render/Billboard.h"
#include "game/fx/scatter/ReplicatorBase.h"

namespace engine
{
class FieldList;
class SceneObject;
class Texture;
}

namespace KV
{
class PointCloud;

/// Places scene objects at the points of clouds. A replica is hidden until a colour test shows it.
class Replicator final : public ReplicatorBase
{
public:
    std::vector<engine::Ref<PointCloud>> selfClouds;   // read first
    std::vector<engine::Ref<PointCloud>> clouds;
    engine::Ref<engine::SceneObject> placingTo;   // the parent of the clones; it must have no other children
    engine::Ref<engine::Texture> splatmap;
    bool splatColorBlending = true;   // shows replicas where the splat map is near splatColor
    engine::Colour splatColor;
    float splatColorRange = 0.2f;
    float slope = 0.2f;   // the least upward part of a normal
    engine::Ref<engine::Texture> colormap;   // stored for editing tools only

    /// All steps below, in their order.
    void Replicate();

    void SourcesModified();
    void VisibilityByColor();
    /// Also gives each replica the colour of the splat map.
    void VisibilityBySplatmap();
    void VisibilityBySlope();
    void PlacingClones();
    void DeleteClones();
    static void DeleteChildren(const engine::Ref<engine::SceneObject>& parent);
    void Randomize();
    void UpdateClones();

    void Fields(engine::FieldList& fields) override;

    void DrawGizmos(Gizmos& gizmos) const override;
};
}
