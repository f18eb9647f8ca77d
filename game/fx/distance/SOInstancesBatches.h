#pragma once

#include "engine/base/maths/Math.h"
#include "engine/meshes/MeshData.h"
#include "engine/resources/Asset.h"

namespace engine
{
class Material;
class Mesh;
}

namespace KV
{
/// The instances of one mesh in one cell of a map.
struct InstancesBatch
{
    engine::Ref<engine::Mesh> mesh;
    engine::Ref<engine::Material> material;
    int layer = 0;
    engine::Bounds bound;
    std::vector<engine::MeshPose> matrices;
    std::vector<engine::Vec4> colors;   // red, green, blue and the x scale of each

    /// Around the instances' positions, with a margin.
    void FitBound();
    void Fields(engine::FieldList& fields);
};

/// Scattered things, as the tool `scatter` writes them, and how they are drawn.
class SOInstancesBatches final : public engine::Asset
{
public:
    bool overrideMesh = false, overrideMaterial = false, overrideLayer = false;   // with these three, for all batches
    engine::Ref<engine::Mesh> mesh;
    engine::Ref<engine::Material> material;
    int layer = 0;

    float distanceMultiplier = 1;
    bool setColors = true;
    bool lockDistance = false;   // these two don't follow the zoom
    bool lockDensity = false;
    bool shadowCasting = true;
    bool recieveShadow = true;
    std::vector<InstancesBatch> batches;

    int batchesCount() const { return int(batches.size()); }
    int replicasCount() const;

    void Fields(engine::FieldList& fields) override;
};
}
