/*
 * Scatters points over the meshes of the source objects and filters them. CalculatePoints seeds
 * the shared random generator, runs the generator chosen by scatterType on each source, and then
 * applies the filters in a fixed order, counting what they remove. Generators work on mesh data
 * and a pose and append world-space points to one list, which the filters shrink. The density map
 * and the slope limit apply to surface scattering alone. Replicators read the finished list.
 */
#include "game/fx/scatter/PointCloud.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/Physics.h"
#include "engine/render/CameraView.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Texture.h"
#include "engine/render/ground/GroundShape.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/collections/ListTools.h"
#include "game/fx/scatter/ToolsHelper.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PointCloud)

namespace
{
// The corners stay in the mesh's own space; callers apply the pose where they need it.
PointCloud::Triangle CornersAt(const MeshData& mesh, size_t firstIndex)
{
    auto corner = [&](size_t i) { return mesh.Vertices[mesh.Indices[firstIndex + i]].Position; };
    return {corner(0), corner(1), corner(2)};
}

/// The mix of a triangle's three corners, in world space.
Point Between(const MeshData& mesh, const MeshPose& pose, size_t firstIndex, std::array<float, 3> weights)
{
    // The sums must start from zero. A default Point has a grey colour and an upward normal, which
    // would leak into the mix.
    Point point{{}, {}, Colour::Clear, {}};
    for (size_t i = 0; i < 3; ++i)
    {
        uint32_t index = mesh.Indices[firstIndex + i];
        point.position += pose.ToWorld(mesh.Vertices[index].Position) * weights[i];
        point.normal += pose.Turn * mesh.Vertices[index].Normal * weights[i];
        point.color = point.color + mesh.ColourAt(index) * weights[i];
        // A mesh may have fewer texture coordinates than vertices, or none. Such corners add
        // nothing.
        if (index < mesh.Uv[0].size())
            point.uv += Vec2{mesh.Uv[0][index].x, mesh.Uv[0][index].y} * weights[i];
    }
    // Three weights of a third can add up to slightly more than 1, while ColorToMask never lets
    // its upper bound exceed 1.
    for (float Colour::*channel :
        {&Colour::r, &Colour::g, &Colour::b, &Colour::a})   // rounding must not fail a colour test
        point.color.*channel = Limit01(point.color.*channel);
    return point;
}

/// The first corner whose angle is the widest, within a hundredth of a degree.
size_t WidestCorner(const PointCloud::Triangle& p)
{
    std::array<float, 3> angles;
    for (size_t k = 0; k < 3; ++k)
        angles[k] = Angle(p[(k + 1) % 3] - p[k], p[(k + 2) % 3] - p[k]);
    // The tolerance keeps rounding from deciding a tie: in an equilateral triangle corner 0 is
    // taken even if another angle comes out a hair wider.
    float wideEnough = std::ranges::max(angles) - 0.01f;
    return size_t(std::ranges::find_if(angles, [&](float angle) { return angle >= wideEnough; }) - angles.begin());
}
}

void PointCloud::Fields(FieldList& fields)
{
    ScatterTool::Fields(fields);
    fields("sources", sources)("boundsMin", bounds.Min)("boundsMax", bounds.Max)("scatterType", scatterType);
    fields("averageSpacing", averageSpacing)("offsetRandom", offsetRandom)("densityMap", densityMap);
    fields("slopeOrient", slopeOrient)("slopeFactor", slopeFactor)("colliders", colliders);
    fields("collidersMask", collidersMask)("avoidingRadius", avoidingRadius);
    fields("avoidTags", avoidTags)("avoidTagsRadius", avoidTagsRadius)("tagsNum", tagsNum);
    fields("minSpace", minSpace)("maxReplicas", maxReplicas);
}

void PointCloud::CalculatePoints()
{
    constexpr float closestSpacing = 0.01f;
    // The order must match the values of ScatterType, which serve as the index.
    constexpr void (PointCloud::*generators[])(const MeshData&, const MeshPose&) = {
        &PointCloud::VertexScatter, &PointCloud::PolyScatter, &PointCloud::ArrayScatter, &PointCloud::SurfaceScatter};
    points.clear();
    Random::Global().Seed(uint64_t(randomSeed));
    delClose = delExtra = 0;
    // Generators divide by the spacing, a negative maxReplicas would become a huge size in
    // RemoveExtraPoints, and an unknown scatterType would index past the table.
    if (averageSpacing < closestSpacing || maxReplicas < 0 || !IsMember(scatterType))
        return Log::Error("PointCloud has an impossible averageSpacing, maxReplicas or scatterType", this);
    if (sources.empty())
        return;

    // Empty sources and those without a mesh are skipped.
    for (const Ref<SceneObject>& source : sources)
        if (Ref<DrawnMesh> holder = source ? source->Get<DrawnMesh>() : nullptr; holder && holder->TheMesh())
            (this->*generators[int(scatterType)])(holder->TheMesh()->Data(), PoseOf(*source));
    allCount = int(points.size());

    // With an empty list InColliders is false for every point, so this filter would remove them
    // all.
    if (!colliders.empty())
        RemovePointsOutside();
    AvoidColliders();
    AvoidTags(avoidTags);
    // Spacing follows the other filters so that a point they drop cannot push out a neighbour that
    // stays.
    RemoveClosePoints();
    // This is taken before the limit is applied, to keep the two counts apart. With 500 points,
    // 420 left here and a maxReplicas of 400, delClose is 80 and delExtra becomes 20.
    delClose = allCount - int(points.size());
    RemoveExtraPoints();

    gizmoMtx.clear();
    for (const Point& point : points)
        gizmoMtx.push_back({point.position, Rotation::Between(Vec3::Up, point.normal)});
    recalculated = true;
    SetBuffer();
}

// The counts of the last run are kept.
void PointCloud::ClearPoints()
{
    recalculated = false;
    points.clear();
    gizmoMtx.clear();
    ClearBuffer();
}

void PointCloud::SetBuffer()
{
    ClearBuffer();
    for (const Point& point : points)
        m_pointBuffer.push_back({point.position, point.normal});
}

// Generators

void PointCloud::AddInBounds(const Point& point)
{
    if (ToolsHelper::InBounds(point.position, bounds))
        points.push_back(point);
}

// A position that the mesh stores twice gives two points, unless minSpace is above 0. The points
// keep the default uv, so maps read by uv give the same pixel for all of them.
void PointCloud::VertexScatter(const MeshData& mesh, const MeshPose& pose)
{
    for (size_t i = 0; i < mesh.Vertices.size(); ++i)
        AddInBounds({pose.ToWorld(mesh.Vertices[i].Position), pose.Turn * mesh.Vertices[i].Normal, mesh.ColourAt(i)});
}

void PointCloud::PolyScatter(const MeshData& mesh, const MeshPose& pose)
{
    constexpr float third = 1.f / 3;
    // Comparing first + 2 also skips an incomplete last triangle and copes with an empty list.
    for (size_t first = 0; first + 2 < mesh.Indices.size(); first += 3)
        AddInBounds(Between(mesh, pose, first, {third, third, third}));
}

// Joins the submeshes in world space and samples the result from above, on a grid with a step of
// half the averageSpacing. A spacing of 10 over a width of 200 makes 40 tries along that axis.
// Each source gets a grid of its own.
void PointCloud::ArrayScatter(const MeshData& mesh, const MeshPose& pose)
{
    MeshData placed;
    for (size_t i = 0; i < mesh.SubMeshCount(); ++i)
        Append(placed, mesh, i, pose);
    GroundShape ground(placed);

    float step = averageSpacing / 2;
    // An offsetRandom of 1 moves a try by up to a whole step either way, so it can leave its cell
    // and even the bounds; AddInBounds drops the latter.
    auto jittered = [&](float from, int cell) {
        return from + step * (float(cell) + 0.5f) + Random::Global().Range(-step * offsetRandom, step * offsetRandom);
    };
    for (int i = 0; i < Cut(bounds.Size().x / step); ++i)
        for (int j = 0; j < Cut(bounds.Size().z / step); ++j)
        {
            // The braces fix the order of the random draws, x before z, which a repeatable result
            // needs. The second part of place holds z.
            Vec2 place{jittered(bounds.Min.x, i), jittered(bounds.Min.z, j)};
            if (std::optional<GroundShape::Spot> spot = ground.At(place, bounds.Max.y))
                AddInBounds({{place.x, spot->height, place.y}, spot->normal, spot->colour});
        }
}

// One corner inside the bounds is enough for a triangle to be tried. ScatterTriangle still tests
// each point, since the rest may reach outside.
void PointCloud::SurfaceScatter(const MeshData& mesh, const MeshPose& pose)
{
    auto isInBounds = [&](Vec3 corner) { return ToolsHelper::InBounds(pose.ToWorld(corner), bounds); };
    for (size_t first = 0; first + 2 < mesh.Indices.size(); first += 3)
        if (std::ranges::any_of(CornersAt(mesh, first), isInBounds))
            ScatterTriangle(mesh, pose, first);
}

/// A jittered grid over the parallelogram of the two shortest sides; about half of it lies in the triangle.
void PointCloud::ScatterTriangle(const MeshData& mesh, const MeshPose& pose, size_t firstIndex)
{
    Triangle p = CornersAt(mesh, firstIndex);
    // The longest side lies opposite the widest angle, so the two sides that meet at this corner
    // are the shortest.
    size_t k = WidestCorner(p);
    Vec3 sideA = p[(k + 1) % 3] - p[k], sideB = p[(k + 2) % 3] - p[k];
    // A side of 35 with a spacing of 10 gets 3 cells. A side shorter than the spacing still gets
    // 1, so small triangles have a chance of a point.
    int cellsA = std::max(Cut(Length(sideA) / averageSpacing), 1);
    int cellsB = std::max(Cut(Length(sideB) / averageSpacing), 1);
    auto share = [&](int cell, int cells) {
        // With an offsetRandom of 1 the share stays within its cell: cell 1 of 3 gives a value
        // between 1/3 and 2/3.
        return (float(cell) + 0.5f + offsetRandom * (Random::Global().Range(0.f, 1.f) - 0.5f)) / float(cells);
    };
    for (int i = 0; i < cellsA; ++i)
        for (int j = 0; j < cellsB; ++j)
        {
            float u = share(i, cellsA);
            float v = share(j, cellsB);
            Vec3 candidate = p[k] + sideA * u + sideB * v;
            // Candidates with u + v above 1 lie in the other half of the parallelogram. The test
            // also rejects triangles without area, by which GetBarycentric would divide.
            if (!PointInTriangle(p[0], p[1], p[2], candidate))
                continue;
            Point point = Between(mesh, pose, firstIndex, GetBarycentric(p, candidate));
            // A mix of differing unit normals is shorter than 1, which would distort the slope
            // test below.
            point.normal = Normalised(point.normal);
            if (ToolsHelper::InBounds(point.position, bounds) && isDensityAllow(point.uv) &&
                Dot(point.normal, slopeOrient) > slopeFactor)
                points.push_back(point);
        }
}

bool PointCloud::PointInTriangle(Vec3 a, Vec3 b, Vec3 c, Vec3 p)
{
    // The first two tests put p on the inner side of both edges from a, and the area sum keeps it
    // before the third. For corners (0,0), (4,0), (0,4) the doubled area is 16: (1,1) gives 4 + 4
    // and passes, (3,3) gives 12 + 12 and fails. p must lie in the triangle's plane.
    Vec3 u = b - a, v = c - a, w = p - a;
    float area = Length(Cross(u, v));
    return area > 0 && Dot(Cross(v, w), Cross(v, u)) >= 0 && Dot(Cross(u, w), Cross(u, v)) >= 0 &&
        Length(Cross(v, w)) + Length(Cross(u, w)) <= area;
}

// Each corner's weight is the share of the area opposite to it. The point (1,1) in the triangle
// (0,0), (4,0), (0,4) gives 0.5, 0.25 and 0.25. The weights add up to 1 only for points inside.
std::array<float, 3> PointCloud::GetBarycentric(const Triangle& vrt, Vec3 point)
{
    float area = ToolsHelper::GetTrisArea(vrt);
    auto opposite = [&](size_t k) {
        return ToolsHelper::GetTrisArea({point, vrt[(k + 1) % 3], vrt[(k + 2) % 3]}) / area;
    };
    return {opposite(0), opposite(1), opposite(2)};
}

bool PointCloud::isDensityAllow(Vec2 uv) const
{
    // A red of 0.25 keeps about a quarter of the points. A random number is drawn only when there
    // is a map, so adding one changes the later points of the same seed.
    return !densityMap || Random::Global().Range(0.f, 1.f) < densityMap->PixelAt(uv).r;
}

// Filters

bool PointCloud::InColliders(Vec3 point) const
{
    return std::ranges::any_of(colliders, [&](const Ref<Collider>& collider) {
        // A mesh shape counts as convex only if it is a trigger or belongs to a body.
        bool isConvex = collider && (!collider.As<MeshShape>() || collider->IsTrigger() || collider->Body());
        return isConvex && IsInside(*collider, point);
    });
}

// The closest point of a solid shape to a point within it is that point itself.
bool PointCloud::IsInside(const Collider& test, Vec3 point) { return SameAs(test.ClosestPoint(point), point); }

void PointCloud::RemovePointsOutside()
{
    std::erase_if(points, [&](const Point& point) { return !InColliders(point.position); });
}

void PointCloud::AvoidColliders()
{
    // One hit is enough to drop a point, so there is room for only one.
    std::array<Ref<Collider>, 1> found;
    std::erase_if(points, [&](const Point& point) {
        return Physics::FindInSphere(point.position, avoidingRadius, collidersMask, found) > 0;
    });
}

std::vector<Ref<SceneObject>> PointCloud::CheckTags(const std::string& tags)
{
    std::vector<Ref<SceneObject>> tagged;
    // Starting with the empty name skips empty entries, and the set skips repeats:
    // "tree,,rock,tree" looks up tree and rock once each. Spaces are not trimmed and count as part
    // of a tag.
    std::set<std::string> done{""};
    std::istringstream list(tags);
    for (std::string tag; std::getline(list, tag, ',');)
        if (done.insert(tag).second)
            std::ranges::copy(FindAllByTag(tag), std::back_inserter(tagged));
    return tagged;
}

// Distance is measured to the object's position, not to its surface.
void PointCloud::AvoidTags(const std::string& tags)
{
    for (const Ref<SceneObject>& object : CheckTags(tags))
        std::erase_if(
            points, [&](const Point& point) { return Distance(point.position, object->Position()) < avoidTagsRadius; });
}

/// Of two points closer than minSpace, the earlier one is removed.
void PointCloud::RemoveClosePoints()
{
    if (minSpace <= 0)
        return;
    std::vector<Point> kept;
    // Going backwards, each point is compared only with those already kept, so a removed point
    // removes no others. With a minSpace of 2 and points at 0, 1.5 and 3, the point at 3 stays,
    // 1.5 goes, and 0 stays. The time grows with the square of the count.
    for (auto point = points.rbegin(); point != points.rend(); ++point)
        if (std::ranges::none_of(
                kept, [&](const Point& later) { return Distance(later.position, point->position) < minSpace; }))
            kept.push_back(*point);
    // Reversing again restores the original order.
    points.assign(kept.rbegin(), kept.rend());
}

void PointCloud::RemoveExtraPoints()
{
    if (int(points.size()) < maxReplicas)
        return;
    delExtra = int(points.size()) - maxReplicas;
    // Shuffling spreads the cut over the whole cloud; otherwise the sources listed last would lose
    // their points.
    ListTools::Shuffle(points);
    points.resize(size_t(maxReplicas));
}

void PointCloud::DrawGizmos(Gizmos& gizmos) const
{
    ScatterTool::DrawGizmos(gizmos);
    gizmos.Color = {1, 0, 0, 0.3f};
    if (gizmos.IsSelected)
        gizmos.Box(bounds);
}
}
