/*
 * Stores batches of instances and their drawing settings. Poses are packed into plain numbers for
 * writing and unpacked on reading, when each batch's box is fitted again.
 */
#include "game/fx/distance/SOInstancesBatches.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SOInstancesBatches)

void InstancesBatch::FitBound()
{
    constexpr float margin = 1.05f;
    // The box starts as a point at the first instance, so that it grows around the positions
    // alone.
    bound = matrices.empty() ? Bounds() : Bounds::Around(matrices[0].Position, {});
    for (const MeshPose& pose : matrices)
        bound = bound.With(pose.Position);
    // Positions from 0 to 100 along an axis give a size of 105 about 50, so from -2.5 to 102.5.
    bound = Bounds::Around(bound.Centre(), bound.Size() * margin);
}

/// A pose is written as nine numbers: position, angles and scale.
void InstancesBatch::Fields(FieldList& fields)
{
    using Numbers = std::array<float, 9>;
    fields("mesh", mesh)("material", material)("layer", layer)("colors", colors);
    fields(
        "matrices",
        [&] {
            std::vector<Numbers> poses;
            for (const auto& [at, turn, scale] : matrices)
            {
                Vec3 angles = turn.Angles();
                // Angles are rounded to whole degrees, so 44.6 is read back as 45. Position and
                // scale are written as they are.
                poses.push_back({at.x, at.y, at.z, std::round(angles.x), std::round(angles.y), std::round(angles.z),
                    scale.x, scale.y, scale.z});
            }
            return poses;
        },
        [&](const std::vector<Numbers>& poses) {
            matrices.clear();
            for (const Numbers& n : poses)
                matrices.push_back({{n[0], n[1], n[2]}, Rotation::FromAngles({n[3], n[4], n[5]}), {n[6], n[7], n[8]}});
            // The box is not a stored field, so it must follow the poses that were just read.
            // Drawing uses it to decide whether the batch is in reach and in view.
            FitBound();
        });
}

void SOInstancesBatches::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("overrideMesh", overrideMesh)("mesh", mesh)("overrideMaterial", overrideMaterial)("material", material);
    fields("overrideLayer", overrideLayer)("layer", layer)("distanceMultiplier", distanceMultiplier);
    fields("setColors", setColors)("lockDistance", lockDistance)("lockDensity", lockDensity);
    fields("shadowCasting", shadowCasting)("recieveShadow", recieveShadow)("batches", batches);
}

int SOInstancesBatches::replicasCount() const
{
    int count = 0;
    for (const InstancesBatch& batch : batches)
        count += int(batch.matrices.size());
    return count;
}
}
