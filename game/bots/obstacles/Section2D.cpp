/*
 * Finds whether two segments cross by intersecting their full lines and then requiring the
 * crossing to lie within both.
 */
#include "game/bots/obstacles/Section2D.h"

using namespace engine;

void Section2D::SetEnd(Vec2& end, Vec2 point)
{
    end = point;
    if (m_autoRebuildLine)
        ToRebuildLine();
}

bool Section2D::IntersectSection(const Section2D& section) const
{
    // Two equal ends define no line, so such a segment meets nothing.
    if (Degenerate() || section.Degenerate() || m_line.IsParallelLine(section.m_line))
        return false;
    Vec2 crossing = m_line.GetIntersect(section.m_line);
    return PointLiesOnSection(crossing) && section.PointLiesOnSection(crossing);
}

bool Section2D::PointLiesOnSection(Vec2 p) const
{
    return m_line.PointLiesOnTheLine(p) && Line2D::InBox(p, m_point1, m_point2);
}
