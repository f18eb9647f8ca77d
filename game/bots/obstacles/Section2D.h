#pragma once

#include "game/bots/obstacles/Line2D.h"

/// A line segment in the ground plane.
class Section2D
{
public:
    /// Without autoRebuildLine, a changed end takes effect on the line at the next ToRebuildLine.
    Section2D(engine::Vec2 p1, engine::Vec2 p2, bool autoRebuildLine)
        : m_point1(p1),
          m_point2(p2),
          m_line(p1, p2),
          m_autoRebuildLine(autoRebuildLine)
    {
    }

    engine::Vec2 Point1() const { return m_point1; }
    engine::Vec2 Point2() const { return m_point2; }
    void SetPoint1(engine::Vec2 point) { SetEnd(m_point1, point); }
    void SetPoint2(engine::Vec2 point) { SetEnd(m_point2, point); }
    void ToRebuildLine() { m_line.ToRebuild(m_point1, m_point2); }

    bool Degenerate() const { return engine::SameAs(m_point1, m_point2); }
    /// Touching ends count. Parallel segments never intersect, even when they overlap.
    bool IntersectSection(const Section2D& section) const;
    bool PointLiesOnSection(engine::Vec2 p) const;
    /// The projection onto the whole line, not clipped to the ends.
    engine::Vec2 GetIntersectWithPerpendicularFromPoint(engine::Vec2 p) const
    {
        return m_line.GetIntersectWithPerpendicularFromPoint(p);
    }

private:
    void SetEnd(engine::Vec2& end, engine::Vec2 point);

    engine::Vec2 m_point1;
    engine::Vec2 m_point2;
    Line2D m_line;
    bool m_autoRebuildLine;
};
