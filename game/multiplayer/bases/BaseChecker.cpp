/*
 * Decides whether a vehicle pushes a base's arm, and which way. CheckBases tries the bases in
 * order and stops at the first push. For each, CheckBase first rules out by capture state and
 * radius, then compares the distances from the vehicle's front to the arm's two colliders.
 */
#include "game/multiplayer/bases/BaseChecker.h"

#include "engine/physics/Collider.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr float touchDistance = 0.8f;
constexpr float leastCaptureToDefend = 0.05f;
constexpr float mostCaptureToReverse = 1 / 720.f;   // half a degree of the ring

float DistanceTo(const Ref<Collider>& collider, Vec3 point)
{
    // A missing collider is infinitely far, so it can't pass the touch test.
    return collider ? Distance(collider->ClosestPoint(point), point) : INFINITY;
}

std::optional<BasePush> CheckBase(const IUnitBehaviour& unit, const Ref<IBaseIndicator>& base, float baseRadius)
{
    bool isOwn = base->Team() == unit.Team();
    float captured = 1 - base->Progress();
    if ((isOwn && captured < leastCaptureToDefend) || Distance(base->Position(), unit.Position()) >= baseRadius)
        return std::nullopt;

    // With a clockwise capture, attackers push positive (false != true) and defenders negative
    // (true != true is false).
    bool isForwardPositive = isOwn != base->RotateClockwise();
    float toPositive = DistanceTo(base->PositiveProgressCollider(), unit.FrontPoint());
    float toNegative = DistanceTo(base->NegativeProgressCollider(), unit.FrontPoint());
    auto [forward, backward] =
        isForwardPositive ? std::pair(toPositive, toNegative) : std::pair(toNegative, toPositive);
    if (std::min(forward, backward) >= touchDistance)
        return std::nullopt;
    if (forward <= backward)
        return BasePush{base, isForwardPositive};
    // At almost no capture, attackers may also start it the other way round. Defenders never get
    // here with so little captured.
    if (!isOwn && captured < mostCaptureToReverse)
        return BasePush{base, !isForwardPositive};
    return std::nullopt;
}
}

std::optional<BasePush> CheckBases(
    const IUnitBehaviour& unit, const std::vector<Ref<IBaseIndicator>>& bases, float baseRadius)
{
    for (const Ref<IBaseIndicator>& base : bases)
        if (std::optional<BasePush> push = CheckBase(unit, base, baseRadius))
            return push;
    return std::nullopt;
}
}
