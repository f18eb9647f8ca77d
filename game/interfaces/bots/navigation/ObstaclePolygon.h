#pragma once

#include "game/interfaces/bots/navigation/IObstacle.h"

class Section2D;

namespace Navigation
{
/// An obstacle with corners.
class ObstaclePolygon final : public engine::Object, public virtual IObstacle
{
public:
    /// At least three points, in the order of the outline.
    ObstaclePolygon(std::vector<engine::Vec3> points, engine::Vec3 direction);

    bool BlockedNavMesh() const override { return m_blockedNavMesh; }
    void SetBlockedNavMesh(bool value) override;
    engine::Vec3 Center() const override { return m_center; }
    std::vector<engine::Vec3> Points() const override { return m_points; }
    engine::Vec3 Direction() const override { return m_direction; }
    bool Check(engine::Vec3 point) const override;
    bool Check(const IBotMovable& unit) const override;
    engine::Ref<IObstacle> Combine(const IObstacle& obstacle) const override;
    engine::Ref<IObstacle> Combine(const std::vector<engine::Ref<IObstacle>>& obstacles) const override;
    bool ToMerge(const IObstacle& obstacle) override;
    bool ToMerge(const std::vector<engine::Ref<IObstacle>>& obstacles, bool deleteThis) override;
    engine::Ref<IObstacle> Clone() const override;
    void Move(engine::Vec3 position, engine::Vec3 direction) override;
    void ChangeDirection(engine::Vec3 direction);
    float SqrDistance(const IObstacle& obstacle) const override;
    float SqrDistance(const IMovable& unit) const override;
    float SqrDistance(engine::Vec3 point) const override;
    void DrawDebug(engine::Colour color) const override;

private:
    void SetPoints(std::vector<engine::Vec3> points);
    int CountCrossedEdges(const Section2D& way) const;
    std::vector<engine::Vec3> BoundingRectangle(const std::vector<engine::Vec3>& points) const;
    float SqrDistance(const std::vector<engine::Vec3>& points) const;

    std::vector<engine::Vec3> m_points;   // an edge leads from the last one back to the first
    engine::Vec3 m_center;
    float m_sqrRadius = 0;   // from the centre to the farthest corner, in the ground plane
    engine::Vec3 m_direction;
    engine::Vec2 m_axisX, m_axisY;
    std::vector<engine::Vec3> m_pointsInStartingPos;   // from the centre, along the two axes
    bool m_blockedNavMesh = false;
    bool m_correctInit = false;
    bool m_merged = false;   // it can't be moved any more
};
}
