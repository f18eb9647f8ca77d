#include "game/fx/scatter/GPUReplicator.h"

#include "engine/base/Creatable.h"
#include "engine/base/Log.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Template.h"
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
}

void GPUReplicator::UpdateReplicas()
{
    if (!cloud)
        return;
    replicas.clear();
    PointToReplicas(*cloud);
    ShuffleSeeded(replicas);   // a thinned batch draws its first instances, which are thus spread over its cell

    for (Replica& replica : replicas)
        replica.visibility = !vertColorBlending;
    ShowByVertexColor();
    SizeBySizemap();
    for (Replica& replica : replicas)
        replica.color = colormap ? colormap->PixelAt(replica.uv) : replica.color;
    HiddenCount();
    DefinePrototypes();
    DrawPoses();
}

void GPUReplicator::ClearClouds() { cloud->ClearPoints(); }

void GPUReplicator::SizeBySizemap()
{
    if (!cloud->densityMap)
        return;
    for (Replica& replica : replicas)
    {
        Colour pixel = cloud->densityMap->PixelAt(replica.uv);
        replica.scale =
            Vec3::One * Lerp(sizeMapRange.x, sizeMapRange.y, 0.299f * pixel.r + 0.587f * pixel.g + 0.114f * pixel.b);
    }
}

void GPUReplicator::ConvertToBatches()
{
    constexpr int mostPerBatch = 1000;
    if (!instances)
        return;
    if (cellSize <= 0)
        return Log::Error("GPUReplicator needs a cellSize above 0", this);

    Bounds box = CloudBox();
    std::map<std::pair<Cell, int>, InstancesBatch> batches;
    int errors = 0;
    for (const Replica& replica : replicas)
    {
        errors += replica.visibility && replica.numPrototype < 0;
        if (!replica.visibility || replica.numPrototype < 0)
            continue;
        auto [batch, isNew] = batches.try_emplace({GetCellIndex(replica.positionPost(), box), replica.numPrototype});
        if (isNew)
            batch->second = EmptyBatch(replica.numPrototype);
        batch->second.matrices.push_back(replica.Pose());
        batch->second.colors.push_back({replica.color.r, replica.color.g, replica.color.b, replica.scale.x});
    }
    if (errors > 0)
        Log::Info(std::to_string(errors) + " errors in batching", this);

    instances->batches.clear();
    maxReplicas = 0;
    for (auto& [place, batch] : batches)
        if (int(batch.matrices.size()) >= minPerBatch)
        {
            batch.FitBound();
            maxReplicas = std::max(maxReplicas, int(batch.matrices.size()));
            instances->batches.push_back(std::move(batch));
        }
    batchExceeded = maxReplicas > mostPerBatch;
}

Bounds GPUReplicator::CloudBox() const
{
    constexpr float margin = 1.01f;
    Bounds box = replicas.empty() ? Bounds() : Bounds::Around(replicas[0].positionPost(), {});
    for (const Replica& replica : replicas)
        box = box.With(replica.positionPost());
    return Bounds::Around(box.Centre(), box.Size() * margin);
}

GPUReplicator::Cell GPUReplicator::GetCellIndex(Vec3 position, const Bounds& box) const
{
    auto along = [&](float Vec3::*axis) {
        int cells = std::max(1, Rounded(box.Size().*axis / cellSize));
        return Cut(Share(box.Min.*axis, box.Max.*axis, position.*axis) * float(cells));
    };
    return {along(&Vec3::x), along(&Vec3::y), along(&Vec3::z)};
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

void GPUReplicator::DrawGizmos(BillboardList& sprites) const
{
    for (const Replica& replica : replicas)
        if (replica.visibility)
            DrawLine(sprites, replica.position, replica.position + replica.normal, gizmoColor);
}
}
