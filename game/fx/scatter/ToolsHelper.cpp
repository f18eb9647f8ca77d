/*
 * Geometry helpers for scattering: a strict box test, a triangle's area and the joint bounds of a
 * template's meshes.
 */
#include "game/fx/scatter/ToolsHelper.h"

#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
bool ToolsHelper::InBounds(Vec3 point, const Bounds& bounds)
{
    Vec3 above = point - bounds.Min, below = bounds.Max - point;
    return std::min({above.x, above.y, above.z, below.x, below.y, below.z}) > 0;
}

float ToolsHelper::GetTrisArea(const std::array<Vec3, 3>& vrt)
{
    // The cross product of two edges has twice the triangle's area as its length: legs of 3 and 4
    // give 12 / 2 = 6.
    return Length(Cross(vrt[0] - vrt[1], vrt[0] - vrt[2])) / 2;
}

Bounds ToolsHelper::GetBoundHierarhy(const Ref<Template>& go)
{
    if (!go)
        return {};
    Template::Made made = go->Make();
    // Empty until the first mesh, so that a default box isn't merged into the result.
    std::optional<Bounds> all;
    for (const Ref<DrawnMesh>& holder : made.root->AllBelow<DrawnMesh>(Inactive::Include))
        if (Ref<Mesh> mesh = holder->TheMesh(); mesh && holder->Here().IsActive())
            all = all ? all->With(mesh->Bounds()) : mesh->Bounds();
    return all.value_or(Bounds());
}
}
