/*
 * Does plane geometry on lines: intersections, projections, chords of circles, and tests of points
 * against segments. Because the coefficients are not normalised, TransformC gives the distance
 * times the length of (a, b), and the circle code divides that length out where it needs true
 * distances. The segment tests first demand that their points lie on the line, logging an error if
 * not, and then come down to a bounding box test.
 */
#include "game/bots/obstacles/Line2D.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/render/DebugDraw.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/Circle.h"

using namespace engine;

Vec2 Line2D::GetIntersect(const Line2D& line) const
{
    if (IsParallelLine(line))
    {
        Log::Error("Прямые парралельны и не пересекаются");
        return {};
    }
    float determinant = m_a * line.m_b - line.m_a * m_b;
    // Rounding can make this 0 even when the ratios in IsParallelLine differ, so the division
    // needs its own guard.
    if (determinant == 0)
        return {};
    // Cramer's rule: x - 2 = 0 and y - 3 = 0 have the determinant 1 and meet at (2, 3).
    return {-(m_c * line.m_b - line.m_c * m_b) / determinant, -(m_a * line.m_c - line.m_a * m_c) / determinant};
}

bool Line2D::IsParallelLine(const Line2D& line) const
{
    if ((m_a == 0 && line.m_a == 0) || (m_b == 0 && line.m_b == 0))
        return true;
    // Two lines along the same axis were caught above, so a zero that remains means different
    // directions. This also keeps zeros out of the divisions below.
    if (m_a == 0 || line.m_a == 0 || m_b == 0 || line.m_b == 0)
        return false;
    return m_a / line.m_a == m_b / line.m_b;
}

Vec2 Line2D::GetIntersectWithPerpendicularFromPoint(Vec2 p) const
{
    // A degenerate line has no perpendicular, so the point serves as its own projection.
    return IsDegenerate() ? p : GetIntersect(GetPerpendicularFromPoint(p));
}

std::vector<Vec2> Line2D::GetPointsIntersectCircle(const Circle& circle) const
{
    constexpr float touchTolerance = 0.1f;
    float k = -TransformC(circle.Center);
    float sqrNormal = m_a * m_a + m_b * m_b;
    // Compares the squared distance from the centre with the squared radius, both scaled by
    // sqrNormal. For x - 3 = 0 and a radius of 5 around the origin, k is 3 and the excess 9 - 25 =
    // -16; the foot is (3, 0) and the points are (3, -4) and (3, 4).
    float excess = k * k - circle.SqrRadius() * sqrNormal;
    // A degenerate line must leave before the divisions by sqrNormal, which is 0 for it.
    if (IsDegenerate() || excess > 0)
        return {};
    Vec2 foot = circle.Center + Vec2{m_a, m_b} * (k / sqrNormal);
    // A near touch gives one point instead of two that almost coincide.
    if (std::abs(excess) < touchTolerance)
        return {foot};
    Vec2 halfChord = Vec2{m_b, -m_a} * std::sqrt((circle.SqrRadius() - k * k / sqrNormal) / sqrNormal);
    return {foot + halfChord, foot - halfChord};
}

bool Line2D::SegmentLineInCircle(const Circle& circle, Vec2 p1, Vec2 p2) const
{
    if (!PointLiesOnTheLine(p1) || !PointLiesOnTheLine(p2))
    {
        Log::Error(Format("Точка {0} не лежит на данной прямой", PointLiesOnTheLine(p1) ? 2 : 1));
        return false;
    }
    std::vector<Vec2> chord = GetPointsIntersectCircle(circle);
    if (chord.size() < 2)
        return chord.size() == 1;
    // Either an end lies within the chord or the segment spans all of it. For a chord from -4 to
    // 4, a segment from 0 to 10 meets the first condition and one from -10 to 10 the last.
    return PointBetween(p1, chord[0], chord[1]) || PointBetween(p2, chord[0], chord[1]) ||
        (PointBetween(chord[0], p1, p2) && PointBetween(chord[1], p1, p2));
}

bool Line2D::PointBetween(Vec2 check, Vec2 p1, Vec2 p2) const
{
    if (!PointLiesOnTheLine(check))
    {
        Log::Error("Проверяемая точка не лежит на данной прямой");
        return false;
    }
    for (auto [number, end] : {std::pair(1, p1), std::pair(2, p2)})
        if (!PointLiesOnTheLine(end))
        {
            Log::Error(Format("Точка {0}(({1:F1}, {2:F1})) не лежит на данной прямой", number, end.x, end.y));
            return false;
        }
    // For points on one line, being in the box of the two ends amounts to being between them.
    return InBox(check, p1, p2);
}

bool Line2D::InBox(Vec2 point, Vec2 corner1, Vec2 corner2)
{
    constexpr float margin = 0.001f;   // the box of a segment along an axis has no width of its own
    auto within = [](float x, float a, float b) {
        return x >= std::min(a, b) - margin && x <= std::max(a, b) + margin;
    };
    return within(point.x, corner1.x, corner2.x) && within(point.y, corner1.y, corner2.y);
}

std::string Line2D::ToString() const { return Format("{0} {1} {2}", m_a, m_b, m_c); }

void Line2D::Draw(float a, float b, float c, Colour color)
{
    constexpr float reach = 1000;
    Ref<SceneObject> camera = *DebugCamera;
    Hit hit;
    if (!camera || !Physics::Ray(camera->Position(), camera->Forward(), reach, Layers::DefaultQuery(), hit))
        return;
    // The line's y becomes the world's z, drawn at height 1. The stretch reaches 50 to either side
    // of the hit along x.
    auto at = [&](float x) { return Vec3{x, 1, GetYByX(a, b, c, x)}; };
    DebugDraw::Line(at(hit.Point.x - LengthDebugLine / 2), at(hit.Point.x + LengthDebugLine / 2), color);
}
