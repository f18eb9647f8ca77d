/*
 * Keeps an obstacle as a ring of corners and answers whether a point lies inside it, whether a
 * bot's course crosses it and how far away it is. SetPoints derives the centre, the radius and a
 * copy of the corners in the obstacle's own axes, from which Move later turns the outline. Merging
 * replaces the corners with a bounding rectangle, after which Move refuses to work. An outline
 * given fewer than three corners stays empty, and m_correctInit guards the methods that need
 * corners.
 */
#include "game/interfaces/bots/navigation/ObstaclePolygon.h"

#include "engine/base/Log.h"
#include "engine/render/DebugDraw.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/Section2D.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
using VectorHelp2D3D::From3DTo2D;

namespace
{
constexpr float farAway = std::numeric_limits<float>::max();

/// Returns false, with an error line, for an obstacle that is no polygon.
bool AppendCorners(const Ref<IObstacle>& obstacle, std::vector<Vec3>& corners)
{
    if (!obstacle.As<ObstaclePolygon>())
    {
        Log::Error("Попытка слить препятствие типа ObstaclePolygon c каким то другим типом!");
        return false;
    }
    std::ranges::copy(obstacle->Points(), std::back_inserter(corners));
    return true;
}

Ref<IObstacle> RefOf(const IObstacle& obstacle) { return const_cast<IObstacle&>(obstacle); }
}

ObstaclePolygon::ObstaclePolygon(std::vector<Vec3> points, Vec3 direction)
{
    if (points.size() < 3)
    {
        Log::Error("Минимальное количество точек для создания препятствия данного типа 3");
        return;
    }
    m_correctInit = true;
    // The axes come first, because SetPoints projects the corners onto them.
    ChangeDirection(direction);
    SetPoints(std::move(points));
}

void ObstaclePolygon::SetPoints(std::vector<Vec3> points)
{
    m_points = std::move(points);
    m_center = std::accumulate(m_points.begin(), m_points.end(), Vec3::Zero) / float(m_points.size());
    m_pointsInStartingPos.clear();
    m_sqrRadius = 0;
    for (Vec3 point : m_points)
    {
        Vec2 offset{point.x - m_center.x, point.z - m_center.z};
        // Stores the corner as its shares along the two axes. With direction (0, 0, 1) the axes
        // are (0, 1) and (1, 0), so an offset of 2 in x and 3 in z is kept as (3, 2).
        m_pointsInStartingPos.push_back({Dot(offset, m_axisX), 0, Dot(offset, m_axisY)});
        m_sqrRadius = std::max(m_sqrRadius, SqrLength(offset));
    }
}

int ObstaclePolygon::CountCrossedEdges(const Section2D& way) const
{
    int crossed = 0;
    // The modulo closes the ring: with four corners the last edge runs from corner 3 to corner 0.
    for (size_t i = 0; i < m_points.size(); ++i)
        crossed += Section2D(From3DTo2D(m_points[i]), From3DTo2D(m_points[(i + 1) % m_points.size()]), false)
                       .IntersectSection(way);
    return crossed;
}

void ObstaclePolygon::ChangeDirection(Vec3 direction)
{
    m_direction = direction;
    m_axisX = Normalised(From3DTo2D(direction));
    // A quarter turn of the first axis: (0, 1) gives (1, 0).
    m_axisY = {m_axisX.y, -m_axisX.x};
}

void ObstaclePolygon::SetBlockedNavMesh(bool value)
{
    if (std::exchange(m_blockedNavMesh, value) != value)
        Log::Error(value ? "Блокируем навмеш" : "Разблокируем навмеш");
}

/// The even-odd rule, along a segment that comes from outside the first corner.
bool ObstaclePolygon::Check(Vec3 point) const
{
    // The circle through the farthest corner rules out distant points cheaply. For a square with
    // corners at 2 and -2 the squared radius is 8, so (3, 0) with its 9 is rejected.
    if (!m_correctInit || SqrLength(From3DTo2D(point - m_center)) > m_sqrRadius)
        return false;
    // The probe starts as far beyond the first corner as that corner lies from the centre. In the
    // same square with (2, 2) first, it runs from (4, 4) to (1, 0) and crosses only the edge at x
    // = 2, and the odd count means inside.
    Section2D probe(From3DTo2D(m_points[0] + (m_points[0] - m_center)), From3DTo2D(point), false);
    return CountCrossedEdges(probe) % 2;
}

bool ObstaclePolygon::Check(const IBotMovable& unit) const
{
    Section2D course(From3DTo2D(unit.Transform()->Position()), From3DTo2D(unit.SeeAhead()), false);
    return CountCrossedEdges(course) > 0;
}

std::vector<Vec3> ObstaclePolygon::BoundingRectangle(const std::vector<Vec3>& points) const
{
    Bounds box{points[0], points[0]};
    for (Vec3 point : points)
        box = box.With(point);
    float y = m_points[0].y;
    // The corners go round the rectangle in order, because CountCrossedEdges joins neighbours in
    // the list into edges.
    return {{box.Max.x, y, box.Max.z}, {box.Max.x, y, box.Min.z}, {box.Min.x, y, box.Min.z}, {box.Min.x, y, box.Max.z}};
}

Ref<IObstacle> ObstaclePolygon::Combine(const IObstacle& obstacle) const
{
    std::vector<Vec3> corners = m_points;
    if (!m_correctInit || !AppendCorners(RefOf(obstacle), corners))
        return {};
    return New<ObstaclePolygon>(BoundingRectangle(corners), Vec3::Zero);
}

Ref<IObstacle> ObstaclePolygon::Combine(const std::vector<Ref<IObstacle>>& obstacles) const
{
    if (!m_correctInit)
        return {};
    std::vector<Vec3> corners = m_points;
    // An obstacle of another kind is logged and left out here, whereas the overload for one
    // obstacle returns null.
    for (const Ref<IObstacle>& obstacle : obstacles)
        AppendCorners(obstacle, corners);
    return New<ObstaclePolygon>(BoundingRectangle(corners), Vec3::Zero);
}

bool ObstaclePolygon::ToMerge(const IObstacle& obstacle) { return ToMerge({RefOf(obstacle)}, false); }

bool ObstaclePolygon::ToMerge(const std::vector<Ref<IObstacle>>& obstacles, bool deleteThis)
{
    if (!m_correctInit)
        return false;
    // Corners gather in a local list, so a failed merge leaves the outline as it was. Without
    // deleteThis the old outline counts too, and the rectangle can only grow.
    std::vector<Vec3> corners = deleteThis ? std::vector<Vec3>() : m_points;
    for (const Ref<IObstacle>& obstacle : obstacles)
        if (!AppendCorners(obstacle, corners))
            return false;
    if (corners.empty())
        return false;
    SetPoints(BoundingRectangle(corners));
    m_merged = true;
    return true;
}

Ref<IObstacle> ObstaclePolygon::Clone() const
{
    if (!m_correctInit)
        return {};
    Ref<ObstaclePolygon> clone = New<ObstaclePolygon>(m_points, m_direction);
    clone->SetBlockedNavMesh(m_blockedNavMesh);
    return clone;
}

void ObstaclePolygon::Move(Vec3 position, Vec3 direction)
{
    if (!m_correctInit)
        return;
    if (m_merged)
        return Log::Error("Попытка передвинуть слитое препятствие. Эта функция не рализована");

    // The shift comes before the turn, which places the corners around the new centre.
    if (position.x != m_center.x || position.z != m_center.z)
    {
        for (Vec3& point : m_points)
            point += Vec3{position.x - m_center.x, 0, position.z - m_center.z};
        m_center = position;
    }
    if (direction.x != m_direction.x || direction.z != m_direction.z)
    {
        ChangeDirection(direction);
        for (size_t i = 0; i < m_points.size(); ++i)
        {
            // Rebuilding from the stored shares keeps rounding errors from adding up over many
            // turns. A corner kept as (3, 2) lands at offset (3, -2) when the direction becomes
            // (1, 0, 0).
            Vec2 offset = m_axisX * m_pointsInStartingPos[i].x + m_axisY * m_pointsInStartingPos[i].z;
            m_points[i] = m_center + Vec3{offset.x, 0, offset.y};
        }
    }
}

float ObstaclePolygon::SqrDistance(const IObstacle& obstacle) const
{
    if (!m_correctInit)
        return farAway;
    if (Ref<ObstaclePolygon> other = RefOf(obstacle).As<ObstaclePolygon>())
        return SqrDistance(other->m_points);
    Log::Error("Попытка расчитать дистанцию до null препятствия!");
    return farAway;
}

float ObstaclePolygon::SqrDistance(const IMovable& unit) const { return SqrDistance(unit.GabaritPoints()); }

float ObstaclePolygon::SqrDistance(const std::vector<Vec3>& points) const
{
    float nearest = farAway;
    for (Vec3 point : points)
        nearest = std::min(nearest, SqrDistance(point));
    return nearest;
}

float ObstaclePolygon::SqrDistance(Vec3 point) const
{
    // The distance is squared and measured to the corners, not to the edges. With no corners or no
    // points the result stays farAway.
    float nearest = farAway;
    for (Vec3 corner : m_points)
        nearest = std::min(nearest, SqrLength(corner - point));
    return nearest;
}

void ObstaclePolygon::DrawDebug(Colour color) const
{
    constexpr float height = 15;
    for (Vec3 corner : m_points)
        DebugDraw::Line(corner, corner + Vec3::Up * height, color);
}
}
