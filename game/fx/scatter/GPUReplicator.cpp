/*
 * Turns the points of one cloud into replicas and packs the shown ones into batches of instances.
 * UpdateReplicas rebuilds the replicas with their visibility, size, colour, prototype and pose,
 * and refreshes the preview. ConvertToBatches is a separate step that reads those results, so it
 * should follow an update. It sorts the replicas into grid cells and replaces the batches held by
 * the instances object.
 */
#include "game/fx/scatter/GPUReplicator.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "game/core/collections/ListTools.h"
#include "game/fx/scatter/PointCloud.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GPUReplicator)

void GPUReplicator::Fields(FieldList& fields)
{
    ReplicatorBase::Fields(fields);
    fields("cloud", cloud)("colormap", colormap)("sizeMapRange", sizeMapRange);
    fields("cellSize", cellSize)("minPerBatch", minPerBatch)("instances", instances);
    fields("boundsMin", bounds.Min)("boundsMax", bounds.Max);
    fields("splatColorBlending", splatColorBlending)("splatColor", splatColor)("splatColorRange", splatColorRange);
}

// Order matters here. The vertex colour test must read the cloud's colours before ColormapTransfer
// overwrites them, and the size map must set the scale before DrawPoses multiplies it. Without a
// cloud the earlier replicas stay as they were.
void GPUReplicator::UpdateReplicas()
{
    if (!cloud)
        return;
    SourcesModified();
    VisibilityByColor();
    SizeBySizemap();
    ColormapTransfer();
    HiddenCount();
    DefinePrototypes();
    DrawPoses();
    SetBuffer();
    needUpdate = false;
}

void GPUReplicator::SourcesModified()
{
    replicas.clear();
    PointToReplicas(*cloud);
    ListTools::Shuffle(replicas);   // a thinned batch draws its first instances, which are thus spread over its cell
}

// Without vertColorBlending every replica starts out shown. ShowByVertexColor can only add to
// that, so calling it is harmless in both cases.
void GPUReplicator::VisibilityByColor()
{
    for (Replica& replica : replicas)
        replica.visibility = !vertColorBlending;
    ShowByVertexColor();
}

void GPUReplicator::ColormapTransfer()
{
    if (colormap)
        for (Replica& replica : replicas)
            replica.color = colormap->PixelAt(replica.uv);
}

void GPUReplicator::ClearClouds() { cloud->ClearPoints(); }

void GPUReplicator::SizeBySizemap()
{
    if (!cloud->densityMap)
        return;
    for (Replica& replica : replicas)
    {
        Colour pixel = cloud->densityMap->PixelAt(replica.uv);
        // The weights add up to 1, so the brightness of a pixel stays within the range of its
        // channels. With a sizeMapRange of 0.5 to 2, a mid grey of 0.5 gives a scale of 1.25.
        replica.scale =
            Vec3::One * Remap01(0.299f * pixel.r + 0.587f * pixel.g + 0.114f * pixel.b, sizeMapRange.x, sizeMapRange.y);
    }
}

void GPUReplicator::ConvertToBatches()
{
    constexpr int mostPerBatch = 1000;
    if (!instances)
        return;
    // CellCounts divides by cellSize.
    if (cellSize <= 0)
        return Log::Error("GPUReplicator needs a cellSize above 0", this);

    Bounds box = CloudBox();
    Cell counts = CellCounts(box);
    std::map<int, InstancesBatch> batches;   // by cell and prototype
    int errors = 0;
    for (const Replica& replica : replicas)
    {
        // A shown replica with no prototype has no mesh to draw, so it is counted for the log and
        // left out.
        errors += replica.visibility && replica.numPrototype < 0;
        if (!replica.visibility || replica.numPrototype < 0)
            continue;
        // Cells are chosen by the position after the random offset, the same one that CloudBox
        // measures, so each index stays inside the grid.
        auto [x, y, z] = GetCellIndex(replica.positionPost(), box, counts);
        auto [batch, isNew] = batches.try_emplace(
            Flatten4DIndex(x, y, z, replica.numPrototype, counts[1], counts[2], int(prototypes.size())));
        // The template is made only for the first replica of a batch, since this is too costly to
        // repeat for each one.
        if (isNew)
            batch->second = EmptyBatch(replica.numPrototype);
        batch->second.matrices.push_back(replica.Pose());
        // The fourth channel carries the x scale in place of the colour's alpha.
        batch->second.colors.push_back({replica.color.r, replica.color.g, replica.color.b, replica.scale.x});
    }
    if (errors > 0)
        Log::Info(std::to_string(errors) + " errors in batching", this);

    instances->batches.clear();
    maxReplicas = 0;
    // The map's keys put the batches in order of cell, then prototype. The size is read before the
    // move, which leaves the source batch's lists unspecified.
    for (auto& [place, batch] : batches)
        if (int(batch.matrices.size()) >= minPerBatch)
        {
            batch.FitBound();
            maxReplicas = std::max(maxReplicas, int(batch.matrices.size()));
            instances->batches.push_back(std::move(batch));
        }
    // This only raises a flag. A batch that is too large is stored whole and not split.
    batchExceeded = maxReplicas > mostPerBatch;
}

// The margin keeps the farthest point below the upper edge. In a grid of 4 cells it lands at about
// 3.98 and so in cell 3, where without the margin it would give 4, one past the last cell.
Bounds GPUReplicator::CloudBox() const
{
    constexpr float margin = 1.01f;
    Bounds box = replicas.empty() ? Bounds() : Bounds::Around(replicas[0].positionPost(), {});
    for (const Replica& replica : replicas)
        box = box.With(replica.positionPost());
    return Bounds::Around(box.Centre(), box.Size() * margin);
}

GPUReplicator::Cell GPUReplicator::CellCounts(const Bounds& box) const
{
    // The box is split into whole cells, so their real size only comes near cellSize. A length of
    // 130 with a cellSize of 50 gives 3 cells, and a length of 20 still gives 1.
    auto along = [&](float length) { return std::max(1, Rounded(length / cellSize)); };
    return {along(box.Size().x), along(box.Size().y), along(box.Size().z)};
}

GPUReplicator::Cell GPUReplicator::GetCellIndex(Vec3 position, const Bounds& box, Cell counts)
{
    auto along = [&](float Vec3::*axis, int cells) {
        return Cut(Remap(position.*axis, box.Min.*axis, box.Max.*axis, 0, float(cells)));
    };
    return {along(&Vec3::x, counts[0]), along(&Vec3::y, counts[1]), along(&Vec3::z, counts[2])};
}

InstancesBatch GPUReplicator::EmptyBatch(int prototype) const
{
    Ref<Template> prefab = prototypes[size_t(prototype)].prefab;
    Template::Made made = prefab ? prefab->Make() : Template::Made();
    Ref<DrawnMesh> holder = made.root ? made.root->GetBelow<DrawnMesh>(Inactive::Include) : nullptr;
    if (!holder)
        return {};
    return {.mesh = holder->TheMesh(), .material = holder->SharedMaterial(), .layer = made.root->Layer};
}

// The preview shows the points of the cloud itself, without the random offsets that positionPost
// adds.
void GPUReplicator::SetBuffer()
{
    ClearBuffer();
    for (const Replica& replica : replicas)
        if (replica.visibility)
            m_pointBuffer.push_back({replica.position, replica.normal});
}

float GPUReplicator::Remap(float value, float low1, float high1, float low2, float high2)
{
    // A flat cloud has an axis of no length. The test avoids a division by zero there and puts all
    // its points in cell 0.
    return Remap01(low1 == high1 ? 0 : (value - low1) / (high1 - low1), low2, high2);
}

int GPUReplicator::Flatten4DIndex(int x, int y, int z, int w, int sizeY, int sizeZ, int sizeW)
{
    // Keys are unique only while y, z and w stay below their sizes; x runs slowest and needs no
    // size. With sizes 2, 3 and 2, the place 1, 0, 2, 1 gives 1 + 2 * 8 = 17.
    return w + sizeW * Flatten3DIndex(x, y, z, sizeY, sizeZ);
}
}
