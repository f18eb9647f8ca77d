#pragma once

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/render/Billboard.h"
#include "game/fx/distance/SOInstancesBatches.h"
#include "game/fx/scatter/ReplicatorBase.h"

namespace engine
{
class FieldList;
class Texture;
}

namespace KV
{
class PointCloud;
class SOInstancesBatches;

/// Packs the points of a cloud into batches of instances for GPUInstancing: one for each cell and prototype.
class GPUReplicator final : public ReplicatorBase
{
public:
    engine::Ref<PointCloud> cloud;
    engine::Ref<engine::Texture> colormap;   // gives the instances' colours in place of the ground's
    engine::Vec2 sizeMapRange{1, 1};   // the scale where the cloud's density map is black, and where it is white
    float cellSize = 50;
    int minPerBatch = 10;   // smaller batches are dropped
    engine::Ref<SOInstancesBatches> instances;

    // Results
    int maxReplicas = 0;   // of the largest batch
    bool batchExceeded = false;

    void UpdateReplicas();
    void ConvertToBatches();
    void ClearReplicas() { replicas.clear(); }
    void ClearClouds();

    void Fields(engine::FieldList& fields) override;

private:
    using Cell = std::array<int, 3>;

    void SizeBySizemap();
    engine::Bounds CloudBox() const;
    Cell GetCellIndex(engine::Vec3 position, const engine::Bounds& box) const;
    InstancesBatch EmptyBatch(int prototype) const;
    void DrawGizmos(engine::BillboardList& sprites) const override;
};
}
