/*
 * Predicts which points a vehicle's motion will reach, from its steering axes and its four
 * corners. It depends on the order in which the corner calculator returns them, and pushes them
 * outwards by configured offsets. Turning and driving are judged separately, so the result has
 * zero, two, three or five points.
 */
#include "game/bots/obstacles/GabaritPointsCalculatorByMove.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"

using namespace engine;

namespace Navigation
{
namespace
{
/// A bot's axes are the x and z of its wanted heading in the world. It turns towards that, and always drives forward.
Vec2 TurnAndDrive(const KV::IUnitBehaviour& vehicle, const KV::IVehicleLogic& logic)
{
    Vec2 axes{logic.XAxisAcceleration(), logic.YAxisAcceleration()};
    if (!vehicle.IsBot())
        return axes;
    // With the vehicle's right along x, a heading of (0.6, 0.8) gives a turn of 0.6 and a drive of
    // 1. A length is never negative, so a bot does not get the rearward points.
    return {Dot(vehicle.Transform()->Right(), {axes.x, 0, axes.y}), Length(axes)};
}
}

const std::vector<Vec3>& GabaritPointsCalculatorByMove::Calculate(KV::IUnitBehaviour& vehicle)
{
    constexpr float deadZone = 0.1f;

    // Cleared first, so that the early return hands back an empty list instead of the previous
    // points.
    m_pointsByMove.clear();
    const std::vector<Vec3>& outline = m_gabaritPointsCalculatorFour->Calculate(vehicle);
    Ref<KV::IVehicleLogic> logic = Cast<KV::IVehicleLogic>(&vehicle);
    if (outline.empty() || !logic)
        return m_pointsByMove;
    Vec3 frontRight = outline[0], rearLeft = outline[1], frontLeft = outline[2], rearRight = outline[3];
    auto add = [&](std::initializer_list<Vec3> points) { m_pointsByMove.insert(m_pointsByMove.end(), points); };

    Vec2 axes = TurnAndDrive(vehicle, *logic);
    // Taken from the outline, whose points share one height, so the offset stays level on a tilted
    // vehicle.
    Vec3 right = Normalised(frontRight - frontLeft) * m_settings->OffsetGabaritPointsByMoveHorizontal();
    // In a right turn the front swings right and the rear swings left, so these two corners lead.
    if (axes.x > deadZone)
        add({frontRight + right, rearLeft - right});
    else if (axes.x < -deadZone)
        add({frontLeft - right, rearRight + right});

    Vec3 ahead = Normalised(frontRight - rearRight) * m_settings->OffsetGabaritPointsByMoveVertical();
    // The middle of the edge catches an obstacle narrow enough to fit between the corners.
    if (axes.y > deadZone)
        add({frontRight + ahead, frontLeft + ahead, (frontRight + frontLeft) / 2 + ahead});
    else if (axes.y < -deadZone)
        add({rearLeft - ahead, rearRight - ahead, (rearLeft + rearRight) / 2 - ahead});
    return m_pointsByMove;
}
}
