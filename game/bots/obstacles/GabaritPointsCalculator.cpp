/*
 * Turns a vehicle's body bounds into outline points in the world, and reuses them while the
 * vehicle and its pose stay the same. Subclasses supply half of the points in the vehicle's axes,
 * the larger ones calling their parent first so that the corners keep their indices. The returned
 * reference is to a member that a later call may overwrite.
 */
#include "game/bots/obstacles/GabaritPointsCalculator.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace Navigation
{
const std::vector<Vec3>& GabaritPointsCalculator::Calculate(KV::IUnitBehaviour& vehicle)
{
    constexpr float scalerGabaritPoints = 1.3f;   // how far beyond the body the points lie

    Ref<SceneObject> transform = vehicle.Transform();
    if (!transform)
    {
        Log::Error("Переданная техника равна null");
        // Forgetting the vehicle forces the next valid call to compute anew instead of returning
        // the list cleared here.
        m_lastVehicle = nullptr;
        m_points.clear();
        return m_points;
    }
    Vec3 position = vehicle.Position();
    Rotation rotation = transform->Turn();
    // Vehicles are compared by address, so a calculator shared by several recomputes at each
    // switch.
    if (m_lastVehicle && &*m_lastVehicle == &vehicle && SameAs(position, m_lastPosition) &&
        SameAs(rotation, m_lastRotation))
        return m_points;

    Bounds body = vehicle.BodyMeshBounds();
    m_noRotatedPoints.clear();
    FillNoRotatedPoints(body.Centre(), body.Extents() * scalerGabaritPoints);
    m_points.clear();
    for (Vec3 local : m_noRotatedPoints)
    {
        // Height is dropped before the rotation and again after it, because a tilted vehicle would
        // bring it back.
        Vec3 offset = rotation * Vec3{local.x, 0, local.z};
        offset.y = 0;
        // With half extents of 1 and 2, a centred body and no rotation, a vehicle at (10, 0, 10)
        // gets (11.3, 0, 12.6) and its mirror (8.7, 0, 7.4).
        m_points.push_back(position + offset);
        m_points.push_back(position - offset);
    }
    m_lastVehicle = vehicle;
    m_lastPosition = position;
    m_lastRotation = rotation;
    return m_points;
}

void GabaritPointsCalculatorFour::FillNoRotatedPoints(Vec3 center, Vec3 offset)
{
    m_noRotatedPoints.push_back(center + offset);
    m_noRotatedPoints.push_back(center + Vec3{-offset.x, offset.y, offset.z});
}

void GabaritPointsCalculatorSix::FillNoRotatedPoints(Vec3 center, Vec3 offset)
{
    GabaritPointsCalculatorFour::FillNoRotatedPoints(center, offset);
    // The middle of the right side; mirroring in Calculate adds the left one.
    m_noRotatedPoints.push_back(center + Vec3{offset.x, offset.y, 0});
}

void GabaritPointsCalculatorEight::FillNoRotatedPoints(Vec3 center, Vec3 offset)
{
    GabaritPointsCalculatorSix::FillNoRotatedPoints(center, offset);
    m_noRotatedPoints.push_back(center + Vec3{0, offset.y, offset.z});
}
}
