#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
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

    // Stored for editing tools only
    engine::Bounds bounds;
    bool splatColorBlending = true;
    engine::Colour splatColor;
    float splatColorRange = 0.2f;

    // Results
    int maxReplicas = 0;   // of the largest batch
    bool batchExceeded = false;

    void UpdateReplicas();
    void ConvertToBatches();
    void ClearReplicas() { replicas.clear(); }
    void ClearClouds();
    /// Makes one replica for each point, in a random order.
    void SourcesModified();
    /// Fills the preview from the shown replicas.
    void SetBuffer();

    /// Linear maps that are not clamped. An empty source range gives the low end.
    static float Remap01(float value, float min, float max) { return min + (max - min) * value; }
    static float Remap(float value, float low1, float high1, float low2, float high2);
    /// The place of a grid cell in a list, where the last axis runs fastest.
    static int Flatten3DIndex(int x, int y, int z, int sizeY, int sizeZ) { return z + sizeZ * (y + x * sizeY); }
    static int Flatten4DIndex(int x, int y, int z, int w, int sizeY, int sizeZ, int sizeW);

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override { SetBuffer(); }

private:
    using Cell = std::array<int, 3>;

    void VisibilityByColor();
    void SizeBySizemap();
    void ColormapTransfer();
    engine::Bounds CloudBox() const;
    Cell CellCounts(const engine::Bounds& box) const;
    static Cell GetCellIndex(engine::Vec3 position, const engine::Bounds& box, Cell counts);
    InstancesBatch EmptyBatch(int prototype) const;
};
}
