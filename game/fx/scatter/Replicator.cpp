/*
 * Builds scene objects from templates at the points of several clouds. Replicate gathers the
 * points as replicas, decides which are shown, gives each a prototype, and replaces the children
 * of placingTo with new clones. The steps share the replicas list and read what earlier steps left
 * in it. Randomize followed by UpdateClones gives the existing clones their poses again without
 * creating new ones.
 */
#include "game/fx/scatter/Replicator.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/scatter/PointCloud.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Replicator)

void Replicator::Fields(FieldList& fields)
{
    ReplicatorBase::Fields(fields);
    fields("selfClouds", selfClouds)("clouds", clouds)("placingTo", placingTo)("slope", slope);
    fields("splatmap", splatmap)("splatColorBlending", splatColorBlending)("splatColor", splatColor);
    fields("splatColorRange", splatColorRange)("colormap", colormap);
}

void Replicator::Replicate()
{
    SourcesModified();
    // The vertex colour test must come before the splat map, which replaces the colours it reads.
    // Both colour tests only show replicas, while the slope test only hides them and so has to
    // come last.
    VisibilityByColor();
    VisibilityBySplatmap();
    VisibilityBySlope();
    HiddenCount();
    DefinePrototypes();
    PlacingClones();
}

void Replicator::SourcesModified()
{
    replicas.clear();
    for (const auto* list : {&selfClouds, &clouds})
        for (const Ref<PointCloud>& cloud : *list)
            if (cloud)
                PointToReplicas(*cloud);
}

void Replicator::VisibilityByColor()
{
    if (vertColorBlending)
        ShowByVertexColor();
}

void Replicator::VisibilityBySplatmap()
{
    if (!splatmap || !splatColorBlending)
        return;
    for (Replica& replica : replicas)
    {
        // The colour is replaced even where the test then fails.
        replica.color = splatmap->PixelAt(replica.uv);
        replica.visibility |= ColorToMask(replica.color, splatColor, splatColorRange);
    }
}

void Replicator::VisibilityBySlope()
{
    // For a normal of length 1, a slope of 0.2 accepts surfaces tilted up to about 78 degrees.
    for (Replica& replica : replicas)
        replica.visibility &= replica.normal.y >= slope;
}

void Replicator::PlacingClones()
{
    // After SourcesModified the replicas no longer know their old clones, so these are found as
    // children of placingTo.
    DeleteClones();
    if (!placingTo)
        return;
    // Hidden replicas also get a prototype, so visibility must be tested here as well.
    for (Replica& replica : replicas)
        if (replica.visibility && replica.numPrototype >= 0)
            if (Ref<Template> prefab = prototypes.at(size_t(replica.numPrototype)).prefab)
                replica.clone = Here().TheServices().Create(prefab, {.parent = placingTo});
    Randomize();
    UpdateClones();
}

void Replicator::DeleteClones()
{
    // Dropping the references first keeps UpdateClones from moving destroyed objects.
    for (Replica& replica : replicas)
        replica.clone = nullptr;
    DeleteChildren(placingTo);
}

void Replicator::DeleteChildren(const Ref<SceneObject>& parent)
{
    if (parent)
        for (const Ref<SceneObject>& child : parent->Children())
            Destroy(child);
}

void Replicator::Randomize()
{
    // DrawPoses multiplies the present scale, so without this reset repeated calls would pile up:
    // 1.2, then 1.44.
    for (Replica& replica : replicas)
        replica.scale = Vec3::One;
    DrawPoses();
}

void Replicator::UpdateClones()
{
    for (const Replica& replica : replicas)
        if (replica.clone)
        {
            replica.clone->SetPose(replica.positionPost(), replica.rotationPost);
            replica.clone->SetLocalScale(replica.scale);
        }
}

/// Draws the box of each shown replica, with an arrow on its top.
void Replicator::DrawGizmos(Gizmos& gizmos) const
{
    if (!ShowsPreview(gizmos))
        return;
    for (const Replica& replica : replicas)
    {
        if (!replica.visibility)
            continue;
        auto [low, high] = replica.bound;
        gizmos.Pose = replica.Pose();
        gizmos.Color = {replica.color.r, replica.color.g, replica.color.b};
        // The three lines meet at the front of the top, so the arrow points along the replica's z
        // axis.
        for (Vec3 tail : {Vec3{low.x, high.y, 0}, Vec3{high.x, high.y, 0}, Vec3{0, high.y, low.z}})
            gizmos.Line(tail, {0, high.y, high.z});
        gizmos.Box(replica.bound);
    }
}
}
