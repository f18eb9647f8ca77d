#include "engine/meshes/MeshBodies.h"

namespace engine
{
namespace
{
/// Each once, and with their mirror images if the part joins those.
std::vector<Vec3> PointsOf(const MeshPart& part)
{
    std::vector<Vec3> points;
    auto add = [&](Vec3 point) {
        if (std::ranges::none_of(points, [&](Vec3 other) { return SameAs(point, other); }))
            points.push_back(point);
    };
    for (const auto& point : part.Points)
    {
        add({point.at(0), point.at(1), point.at(2)});
        if (part.Joined)
            add({-point[0], point[1], point[2]});
    }
    return points;
}

/// Returns the corners of the hull's face on a supporting plane, in winding order.
std::vector<Vec3> OnPlane(const std::vector<Vec3>& points, Vec3 normal, float height)
{
    std::vector<Vec3> corners;
    for (Vec3 point : points)
        if (Dot(point, normal) > height - 1e-4f)
            corners.push_back(point);
    if (corners.size() < 3)
        return {};   // the points lie so far apart that rounding tears the face

    Vec3 right = Normalised(corners[1] - corners[0]);
    Vec3 up = Cross(normal, right);
    Vec3 middle;
    for (Vec3 corner : corners)
        middle += corner / float(corners.size());
    std::ranges::sort(
        corners, {}, [&](Vec3 corner) { return std::atan2(Dot(corner - middle, up), Dot(corner - middle, right)); });

    // A point on an edge, or inside the face, is no corner.
    for (size_t i = 0; i < corners.size() && corners.size() > 2;)
    {
        Vec3 before = corners[(i + corners.size() - 1) % corners.size()];
        Vec3 after = corners[(i + 1) % corners.size()];
        if (Dot(Cross(corners[i] - before, after - corners[i]), normal) < 1e-6f)
        {
            corners.erase(corners.begin() + ptrdiff_t(i));
            i = 0;
        }
        else
            ++i;
    }
    return corners;
}
}

/// Builds a convex hull by brute force over all triples of points.
std::vector<MeshFace> HullSkin(const MeshPart& part)
{
    constexpr size_t most = 32;
    const std::vector<Vec3> points = PointsOf(part);
    if (points.size() > most)
        throw std::runtime_error("a hull has too many points");
    std::vector<MeshFace> faces;
    std::vector<std::pair<Vec3, float>> planes;
    auto tryPlane = [&](Vec3 normal, std::array<Vec3, 3> through) {
        float height = Dot(normal, through[0]);
        if (normal == Vec3() ||
            std::ranges::any_of(points, [&](Vec3 point) { return Dot(point, normal) > height + 1e-4f; }))
            return;
        // Another three points of the same face; neighbours may differ by a fraction of a degree.
        auto holdsAll = [&](const auto& plane) {
            return Dot(plane.first, normal) > 0 && std::ranges::all_of(through, [&](Vec3 point) {
                return std::abs(Dot(point, plane.first) - plane.second) < 1e-4f;
            });
        };
        if (std::ranges::any_of(planes, holdsAll))
            return;
        planes.emplace_back(normal, height);
        faces.push_back({.Corners = OnPlane(points, normal, height), .Side = int(faces.size())});
    };
    for (size_t a = 0; a < points.size(); ++a)
        for (size_t b = a + 1; b < points.size(); ++b)
            for (size_t c = b + 1; c < points.size(); ++c)
            {
                Vec3 normal = Normalised(Cross(points[b] - points[a], points[c] - points[a]));
                tryPlane(normal, {points[a], points[b], points[c]});
                tryPlane(-normal, {points[a], points[b], points[c]});
            }
    if (faces.size() < 4)
        throw std::runtime_error("a hull needs four points that span a space");
    return faces;
}
}
