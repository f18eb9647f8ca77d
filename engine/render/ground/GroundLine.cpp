/*
 * Turns a list of points into a flat, textured ribbon mesh and queues it for a camera view that is
 * about to draw. The mesh is built late: new points merely drop the old one, and the next
 * BeforeDrawing builds it again. Width and loop take effect in that build, so changing them alone
 * leaves an existing ribbon as it is.
 */
#include "engine/render/ground/GroundLine.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(GroundLine)

void GroundLine::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("points", m_points)("width", m_width)("loop", m_loops)("material", m_material);
}

void GroundLine::SetPoints(const std::vector<Vec3>& points)
{
    if (points == m_points)
        return;
    m_points = points;
    m_ribbon = nullptr;
}

Material& GroundLine::OwnMaterial()
{
    // The exchange sets the flag and returns its old value, so the copy is made once and later
    // calls return the same material.
    if (!std::exchange(m_isOwnMaterial, true))
        m_material = m_material ? m_material->Copy() : New<Material>("Dustline/Unlit");
    return *m_material;
}

void GroundLine::BeforeDrawing(CameraView& view)
{
    if (m_points.size() < 2)
        return;
    if (!m_ribbon)
        m_ribbon = New<Mesh>(BuildRibbon());
    view.Calls.push_back({.Shape = m_ribbon, .Look = OwnMaterial(), .Pose = PoseOf(Here()), .Layer = Here().Layer});
}

MeshData GroundLine::BuildRibbon() const
{
    int count = int(m_points.size());
    // A loop wraps the index, so -1 means the last point; an open line clamps it, which gives its
    // two ends a one-sided direction.
    auto point = [&](int i) { return m_points[size_t(m_loops ? (i + count) % count : Limit(i, 0, count - 1))]; };

    MeshData ribbon;
    // A loop adds a second pair of vertices at its first point, with v = count, so that the
    // texture runs on instead of jumping back to 0.
    for (int i = 0; i < count + m_loops; ++i)
    {
        Vec3 side = Normalised(Cross(Vec3::Up, point(i + 1) - point(i - 1))) * m_width;
        for (float across : {0.f, 1.f})
        {
            ribbon.Vertices.push_back({point(i) + side * (across - 0.5f), Vec3::Up});
            ribbon.Uv[0].push_back({across, float(i)});
        }
        // Joins this pair of vertices to the previous one: i = 1 gives the triangles 0, 2, 1 and
        // 1, 2, 3.
        if (i > 0)
            for (int corner : {-2, 0, -1, -1, 0, 1})
                ribbon.Indices.push_back(uint32_t(i * 2 + corner));
    }
    ribbon.RecalculateBounds();
    return ribbon;
}
}
