/*
 * Provides the steps that both replicators share: copying cloud points into replicas, testing
 * colours, choosing prototypes by weight and drawing random poses. The derived classes decide the
 * order and set the starting visibility and scale, which the steps here build upon. Random numbers
 * come from the global generator.
 */
#include "game/fx/scatter/ReplicatorBase.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/scatter/PointCloud.h"
#include "game/fx/scatter/ToolsHelper.h"

using namespace engine;

namespace KV
{
void RandomParams::Fields(FieldList& fields)
{
    fields("offset", offset)("minPos", minPos)("maxPos", maxPos);
    fields("rotation", rotation)("minRotation", minRotation)("maxRotation", maxRotation);
    fields("scale", scale)("minScale", minScale)("maxScale", maxScale)("uniformScale", uniformScale);
}

void Prototype::Fields(FieldList& fields) { fields("prefab", prefab)("weight", weight)("rndParams", rndParams); }

void ReplicatorBase::Fields(FieldList& fields)
{
    ScatterTool::Fields(fields);
    fields("prototypes", prototypes)("rndParams", rndParams);
    fields("vertColorBlending", vertColorBlending)("vertColor", vertColor)("vertColorRange", vertColorRange);
    fields("blendNormal", blendNormal)("vector", vector)("normalBlend", normalBlend);
}

// Replicas are appended, so several clouds can be gathered; the caller clears the list first.
void ReplicatorBase::PointToReplicas(const PointCloud& cloud)
{
    for (const Point& point : cloud.points)
        replicas.push_back({point.uv, point.position, point.normal, point.color});
}

bool ReplicatorBase::ColorToMask(Colour vColor, Colour color, float range)
{
    return std::ranges::all_of(std::array{&Colour::r, &Colour::g, &Colour::b, &Colour::a}, [&](auto channel) {
        return Limit01(color.*channel - range) <= vColor.*channel && vColor.*channel <= Limit01(color.*channel + range);
    });
}

void ReplicatorBase::ShowByVertexColor()
{
    // A match only shows a replica; a failed test leaves it as it was.
    for (Replica& replica : replicas)
        replica.visibility |= ColorToMask(replica.color, vertColor, vertColorRange);
}

void ReplicatorBase::HiddenCount() { hidden = int(std::ranges::count(replicas, false, &Replica::visibility)); }

void ReplicatorBase::DefinePrototypes()
{
    std::vector<int> sums;
    std::vector<Bounds> boxes;
    for (const Prototype& prototype : prototypes)
    {
        // Running sums turn weights into ranges: weights 1, 0 and 3 give 1, 1 and 4. A draw of 0
        // picks the first prototype, 1 to 3 pick the third, and the second is never chosen.
        // Negative weights count as 0.
        sums.push_back((sums.empty() ? 0 : sums.back()) + std::max(prototype.weight, 0));
        boxes.push_back(ToolsHelper::GetBoundHierarhy(prototype.prefab));
    }
    // Without prototypes the replicas keep the numPrototype they had.
    if (sums.empty())
        return;
    if (sums.back() == 0)
        return Log::Error("No prototype has a weight", this);
    for (Replica& replica : replicas)
    {
        replica.numPrototype =
            int(std::ranges::upper_bound(sums, Random::Global().Range(0, sums.back())) - sums.begin());
        replica.bound = boxes[size_t(replica.numPrototype)];
    }
}

void ReplicatorBase::DrawPoses()
{
    Random& random = Random::Global();
    // Seeding here makes the poses depend on the seed and the order of the replicas, not on
    // earlier draws.
    random.Seed(uint64_t(randomSeed));
    auto between = [&](Vec3 low, Vec3 high) {
        return Vec3{random.Range(low.x, high.x), random.Range(low.y, high.y), random.Range(low.z, high.z)};
    };
    const RandomParams& p = rndParams;
    // Hidden replicas draw numbers too, so hiding one does not change the poses of the others.
    for (Replica& replica : replicas)
    {
        replica.posOffset = p.offset + between(p.minPos, p.maxPos);
        replica.rotOffset = p.rotation + between(p.minRotation, p.maxRotation);
        // A normalBlend of 0 aligns the up axis with vector, and 1 with the surface normal.
        Rotation tilt =
            blendNormal ? Rotation::Between(Vec3::Up, Lerp(vector, replica.normal, normalBlend)) : Rotation();
        // The rightmost turn applies first, so the random angles act before the tilt and a random
        // y angle turns about the tilted up axis.
        replica.rotationPost = tilt * replica.rotation * Rotation::FromAngles(replica.rotOffset);
        // Uniform scaling uses only the x values, with one draw for all axes: 1 * 2 * 1.5 gives 3
        // on each.
        replica.scale = p.uniformScale
            ? Vec3::One * (replica.scale.x * p.scale.x * random.Range(p.minScale.x, p.maxScale.x))
            : replica.scale * p.scale * between(p.minScale, p.maxScale);
    }
}
}
