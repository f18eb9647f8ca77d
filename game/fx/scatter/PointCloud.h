#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Object.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/Billboard.h"
#include "engine/resources/Layers.h"
#include "game/fx/scatter/ScatterTool.h"

namespace engine
{
class Collider;
class FieldList;
class SceneObject;
class Texture;
}

namespace KV
{
/// A place on a mesh, in world space.
struct Point
{
    engine::Vec3 position;
    engine::Vec3 normal = engine::Vec3::Up;
    engine::Colour color{0.5f, 0.5f, 0.5f};
    engine::Vec2 uv;
};

/// Where points are put: on each vertex, in each triangle's middle, on a grid seen from above, or evenly on the
/// surface.
ENGINE_ENUM(ScatterType, Vertices = 0, Tris = 1, Array = 2, Surface = 3)

/// Generates points on the meshes of scene objects and thins them out. The same seed gives the same points.
class PointCloud final : public ScatterTool
{
public:
    using Triangle = std::array<engine::Vec3, 3>;

    std::vector<engine::Ref<engine::SceneObject>> sources;
    engine::Bounds bounds = engine::Bounds::Around({}, engine::Vec3::One * 200);
    ScatterType scatterType = ScatterType::Surface;
    float averageSpacing = 10;
    float offsetRandom = 1;   // as a share of a cell
    engine::Ref<engine::Texture> densityMap;   // red is the chance of a point
    engine::Vec3 slopeOrient = engine::Vec3::Up;
    float slopeFactor = 0.5f;   // the dot product of a normal and slopeOrient must be greater

    std::vector<engine::Ref<engine::Collider>> colliders;   // when there are any, points must lie in one
    engine::LayerMask collidersMask;
    float avoidingRadius = 1;
    std::string avoidTags;   // separated by commas
    float avoidTagsRadius = 1;
    int tagsNum = 0;   // stored for editing tools
    float minSpace = 0;
    int maxReplicas = 10000;

    // Results
    std::vector<Point> points;
    std::vector<engine::MeshPose> gizmoMtx;   // one for each point, with its up axis along the normal
    int allCount = 0;   // before the filters
    int delClose = 0;   // removed by colliders, tags and spacing
    int delExtra = 0;   // removed by maxReplicas
    bool recalculated = false;

    PointCloud() { gizmoColor = {1, 0.98f, 0.6f}; }

    void CalculatePoints();
    void ClearPoints();

    /// Fills the preview from the points.
    void SetBuffer();

    /// Mesh colliders that are not convex are skipped.
    bool InColliders(engine::Vec3 point) const;
    static bool IsInside(const engine::Collider& test, engine::Vec3 point);
    /// Returns the active objects that have one of the comma-separated tags.
    static std::vector<engine::Ref<engine::SceneObject>> CheckTags(const std::string& tags);
    static bool PointInTriangle(engine::Vec3 a, engine::Vec3 b, engine::Vec3 c, engine::Vec3 p);
    static std::array<float, 3> GetBarycentric(const Triangle& vrt, engine::Vec3 point);

    void Fields(engine::FieldList& fields) override;
    void DrawGizmos(Gizmos& gizmos) const override;

private:
    void VertexScatter(const engine::MeshData& mesh, const engine::MeshPose& pose);
    void PolyScatter(const engine::MeshData& mesh, const engine::MeshPose& pose);
    void ArrayScatter(const engine::MeshData& mesh, const engine::MeshPose& pose);
    void SurfaceScatter(const engine::MeshData& mesh, const engine::MeshPose& pose);
    void ScatterTriangle(const engine::MeshData& mesh, const engine::MeshPose& pose, size_t firstIndex);
    void AddInBounds(const Point& point);
    bool isDensityAllow(engine::Vec2 uv) const;

    void RemovePointsOutside();
    void AvoidColliders();
    void AvoidTags(const std::string& tags);
    void RemoveClosePoints();
    void RemoveExtraPoints();
};
}
