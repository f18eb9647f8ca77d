/*
 * Gives navigation code a vehicle with a real scene object but fixed speeds, radii and angles.
 * Outline, obstacle and look-ahead point are worked out from the object's present place and
 * rotation, so moving it is all a test has to do.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/bots/navigation/ObstaclePolygon.h"

namespace Navigation
{
/// A vehicle of 2 by 4 metres as navigation sees it. The test moves its object.
class FakeBotMovable final : public engine::Object, public virtual IBotMovable
{
public:
    // The object is declared further down but already exists here, since members are set up before
    // the body runs.
    explicit FakeBotMovable(engine::Vec3 position = {}) { object->SetPosition(position); }

    engine::Ref<engine::SceneObject> object = engine::MakeObject("Unit");
    engine::OrderedMap<std::string, float> scalers = {{"Seek", 0.055f}, {"Avoidance", 0.08f}};

    int64_t ID() const override { return int64_t(Serial()); }
    float MaxVelocity() const override { return 16; }
    float MaxVelocityRotate() const override { return 2; }
    engine::Vec3 CurrentVelocity() const override { return {}; }
    engine::Vec3 CurrentAngularVelocity() const override { return {}; }
    engine::Ref<engine::SceneObject> Transform() const override { return object; }
    const std::vector<engine::Vec3>& GabaritPoints() const override
    {
        // The corners go round the vehicle, 1 to each side and 2 to each end, and are turned into
        // world space on every call. At the origin without rotation the first is (1, 0, 2).
        m_outline = {object->ToWorld({1, 0, 2}), object->ToWorld({-1, 0, 2}), object->ToWorld({-1, 0, -2}),
            object->ToWorld({1, 0, -2})};
        return m_outline;
    }
    const std::vector<engine::Vec3>& GabaritPointsMove() const override { return GabaritPoints(); }
    engine::Ref<IObstacle> Obstacle() const override
    {
        // Each call builds a new obstacle from the present outline, so one made earlier does not
        // follow the vehicle.
        return engine::New<ObstaclePolygon>(GabaritPoints(), object->Forward());
    }
    engine::Ref<IObstacle> ObstacleOuter() const override { return Obstacle(); }
    float Size(engine::Vec3 axis) const override { return 2; }

    // Ten units ahead of the object, though its velocity is always zero.
    engine::Vec3 SeeAhead() const override { return object->ToWorld({0, 0, 10}); }
    const engine::OrderedMap<std::string, float>& SteeringScalers() const override { return scalers; }
    float SqrAchievementPoint() const override { return 1; }
    float SqrSlowingRadius() const override { return 3; }
    float AngleEndRotate() const override { return 5; }
    float AngleSlowingRotate() const override { return 10; }
    int AreaMask() const override { return 1; }
    std::string TypeAgentName() const override { return "Tank"; }
    float RadiusSearchPointOnNavmesh() const override { return 8; }

private:
    // Lets the const method return a reference. The next call overwrites it, so a caller that
    // wants to compare two outlines has to copy the first.
    mutable std::vector<engine::Vec3> m_outline;
};
}
