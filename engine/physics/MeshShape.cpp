/*
 * Makes the collision shape for a mesh: its triangles as they are, a convex hull where the
 * collider or its own setting asks for one, or an empty shape if there is nothing to collide with.
 * Queries on the triangles try the grid first and fall back on Bullet's bounding volume hierarchy.
 * Positions are copied with the scale applied, so a shape doesn't follow later changes to the mesh
 * data and has to be made again.
 */
#include "engine/physics/MeshShape.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/IMeshed.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/BulletTriangleGrid.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

namespace engine
{
ENGINE_CLASS(MeshShape)

namespace
{
struct Triangles
{
    std::vector<Vec3> corners;
    std::vector<int> indices;
    // Points into both vectors, so it is declared after them, and they mustn't be resized once it
    // exists.
    btTriangleIndexVertexArray array;

    Triangles(const MeshData& mesh, Vec3 scale)
        : corners(Corners(mesh, scale)),
          indices(mesh.Indices.begin(), mesh.Indices.end()),
          array(int(indices.size() / 3), indices.data(), 3 * sizeof(int), int(corners.size()), &corners[0].x,
              sizeof(Vec3))
    {
    }

    std::vector<Vec3> CornersByTriangle() const
    {
        // The grid expects three corners for each triangle, so vertices shared through the indices
        // are repeated here.
        std::vector<Vec3> listed;
        for (int index : indices)
            listed.push_back(corners[index]);
        return listed;
    }

    static std::vector<Vec3> Corners(const MeshData& mesh, Vec3 scale)
    {
        std::vector<Vec3> corners;
        for (const MeshVertex& vertex : mesh.Vertices)
            corners.push_back(vertex.Position * scale);
        return corners;
    }
};

/// Bullet doesn't own the triangles, so they are a base class that is constructed first and destroyed last.
struct TriangleShape final : private Triangles, public btBvhTriangleMeshShape
{
    TriangleShape(const MeshData& mesh, Vec3 scale)
        : Triangles(mesh, scale),
          btBvhTriangleMeshShape(&array, true),
          m_grid(CornersByTriangle())
    {
    }

    void processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const override
    {
        if (!m_grid.Visit(*callback, low, high))
            btBvhTriangleMeshShape::processAllTriangles(callback, low, high);
    }

private:
    TriangleGrid m_grid;
};

/// Approximates a convex hull by the extreme points in 42 directions. The exact hull of a car takes milliseconds.
std::vector<Vec3> Outermost(std::vector<Vec3> corners)
{
    constexpr size_t many = 500;
    if (corners.size() < many)
        return corners;
    btConvexHullShape all;
    // The sampled points include the margin, which would otherwise push them outwards.
    all.setMargin(0);
    // False saves computing the bounding box again after each point.
    for (Vec3 corner : corners)
        all.addPoint(ToBullet(corner), false);
    btShapeHull few(&all);
    few.buildHull(0);
    corners.clear();
    for (const btVector3& corner : std::span(few.getVertexPointer(), size_t(few.numVertices())))
        corners.push_back(FromBullet(corner));
    return corners;
}

std::unique_ptr<btCollisionShape> MakeHull(const MeshData& mesh, Vec3 scale)
{
    constexpr float margin = 0.02f;   // Bullet rounds the hull off by this, so it is made smaller first
    std::vector<Vec3> corners = Outermost(Triangles::Corners(mesh, scale));
    btConvexHullComputer hull;
    // The faces move inwards by the margin, but at most by half the distance from the centre to
    // the nearest face: a plate 0.06 thick loses 0.015 on each side. A negative result means that
    // no hull was left, and it is built again at full size.
    if (hull.compute(&corners[0].x, sizeof(Vec3), int(corners.size()), margin, 0.5f) < 0)
        hull.compute(&corners[0].x, sizeof(Vec3), int(corners.size()), 0, 0);
    // The shape copies the points, so the local hull may be destroyed on return.
    auto shape = std::make_unique<btConvexHullShape>(&hull.vertices[0].x(), hull.vertices.size());
    shape->setMargin(margin);
    return shape;
}
}

void MeshShape::Fields(FieldList& fields)
{
    Collider::Fields(fields);
    fields("mesh", m_mesh)("convex", m_isHull);
}

void MeshShape::SetMesh(Ref<Mesh> mesh)
{
    m_mesh = mesh;
    ShapeChanged();
}

Ref<Mesh> MeshShape::TheMesh() const
{
    Ref<IMeshed> shown = Here().Get<IMeshed>();
    // The own mesh goes first. If there is none and the object shows none either, the result is
    // null, which StepStart and MakeShape check for.
    return m_mesh || !shown ? m_mesh : shown->TheMesh();
}

void MeshShape::StepStart()
{
    if (!TheMesh())
        Log::Error(Here().Name + ": a MeshShape without a mesh", this);
}

std::unique_ptr<btCollisionShape> MeshShape::MakeShape(Vec3 scale, bool isConvex) const
{
    Ref<Mesh> mesh = TheMesh();
    // Has to be caught here, because both shapes below take the address of the first corner. The
    // empty shape also spares the callers a null check.
    if (!mesh || mesh->Data().Indices.empty())
        return std::make_unique<btEmptyShape>();
    if (isConvex || m_isHull)
        return MakeHull(mesh->Data(), scale);
    return std::make_unique<TriangleShape>(mesh->Data(), scale);
}
}
