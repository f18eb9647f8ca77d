#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

struct Circle;

/// The infinite line a * x + b * y + c = 0. The coefficients are not normalised: (a, b) is as long as the segment that
/// the line was built from.
class Line2D
{
public:
    static constexpr float LengthDebugLine = 100;
    /// Draw shows the stretch of the line that this camera looks at. Without a camera it draws nothing.
    static inline engine::Global<engine::Ref<engine::SceneObject>> DebugCamera;

    Line2D(engine::Vec2 p1, engine::Vec2 p2) { ToRebuild(p1, p2); }
    Line2D(float a, float b, float c) : m_a(a), m_b(b), m_c(c) {}

    float A() const { return m_a; }
    float B() const { return m_b; }
    float C() const { return m_c; }
    bool ParallelAxisX() const { return m_a == 0; }
    bool ParallelAxisY() const { return m_b == 0; }

    void ToRebuild(engine::Vec2 p1, engine::Vec2 p2) { ToRebuild(p1.y - p2.y, p2.x - p1.x, p1.x * p2.y - p1.y * p2.x); }
    void ToRebuild(float a, float b, float c) { *this = Line2D(a, b, c); }

    Line2D GetPerpendicularFromPoint(engine::Vec2 p) const { return {m_b, -m_a, -(m_b * p.x - m_a * p.y)}; }
    /// Logs an error and returns (0, 0) for parallel lines.
    engine::Vec2 GetIntersect(const Line2D& line) const;
    bool IsParallelLine(const Line2D& line) const;
    /// The projection of the point onto the line.
    engine::Vec2 GetIntersectWithPerpendicularFromPoint(engine::Vec2 p) const;
    std::vector<engine::Vec2> GetPointsIntersectCircle(const Circle& circle) const;
    /// The constant term when the origin is moved to the point.
    float TransformC(engine::Vec2 p) const { return m_a * p.x + m_b * p.y + m_c; }
    bool SegmentLineInCircle(const Circle& circle, engine::Vec2 p1, engine::Vec2 p2) const;
    /// The tolerance applies to the line's value, not to a distance.
    bool PointLiesOnTheLine(engine::Vec2 p) const { return std::abs(TransformC(p)) < 0.25f; }
    bool PointBetween(engine::Vec2 check, engine::Vec2 p1, engine::Vec2 p2) const;
    /// Whether the point lies in the bounding box of the two corners, widened by a margin for rounding errors.
    static bool InBox(engine::Vec2 point, engine::Vec2 corner1, engine::Vec2 corner2);

    static float GetYByX(float a, float b, float c, float x) { return (-c - a * x) / (b == 0 ? 1 : b); }
    static float GetXByY(float a, float b, float c, float y) { return (-c - b * y) / (a == 0 ? 1 : a); }

    std::string ToString() const;
    void Draw(engine::Colour color) const { Draw(m_a, m_b, m_c, color); }
    static void Draw(float a, float b, float c, engine::Colour color);

private:
    bool IsDegenerate() const { return m_a == 0 && m_b == 0; }

    float m_a = 0;
    float m_b = 0;
    float m_c = 0;
};
