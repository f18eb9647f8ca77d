#pragma once

#include <cstdint>
#include <string>

namespace KV
{
/// How bots drive and fight. Distances are in metres, names with Sqr are squared distances, angles are in degrees,
/// times in seconds, chances in percent.
class IBotSettings
{
public:
    virtual ~IBotSettings() = default;

    virtual float IntervalUpdateBotConditions() const = 0;
    virtual float MinRevengeDelay() const = 0;
    virtual float MaxRevengeDelay() const = 0;
    virtual float TargetBotRevengeChance() const = 0;
    virtual float OneShotTargetCheckDistance() const = 0;
    virtual float OneShotTargetCheckSqrDistance() const = 0;
    virtual float BroForgivenessTimeout() const = 0;
    virtual int MinUnitsOnBot() const = 0;
    virtual int MaxUnitsOnBot() const = 0;
    virtual std::string TypeAgentName() const = 0;   // of the navigation mesh
    virtual float DistanceSeeAhead() const = 0;
    virtual float SqrAchievementPoint() const = 0;   // a point counts as reached
    virtual float SqrSlowingRadius() const = 0;
    virtual float AngleEndRotate() const = 0;
    virtual float AngleSlowingRotate() const = 0;
    virtual int AreaMask() const = 0;   // of the navigation mesh
    virtual float RadiusSearchPointOnNavmesh() const = 0;
    virtual float OffsetGabaritPointsByMoveVertical() const = 0;
    virtual float OffsetGabaritPointsByMoveHorizontal() const = 0;
    virtual float StuckTime() const = 0;
    virtual float MaxDistanceSectionPath() const = 0;
    virtual float SqrDistanceIgnoreObstacle() const = 0;
    virtual float ScaleAvoidanceObstacle() const = 0;
    virtual float AngleRotationInPlace() const = 0;   // from here on it turns on the spot
    virtual float SqrRadiusOfPipePath() const = 0;   // farther off it has lost its path
    virtual float SqrDistanceUnionObstacles() const = 0;   // closer vehicles count as one obstacle
    virtual float LengthOfStepForFindPointOnNavMesh() const = 0;
    virtual bool DisableLocalNavigation() const = 0;
    virtual float TimeIgnoreNavMeshAfterUpdatePath() const = 0;
    virtual float TimeIgnoreUnitsAfterUpdatePath() const = 0;
    virtual bool MoveOnlyFront() const = 0;
    virtual float SqrDistanceMoveOnlyFront() const = 0;
    virtual uint8_t ChanceAttackFromTheSpot() const = 0;
    virtual uint8_t ChanceForeheadAttack() const = 0;
    virtual uint8_t ChanceNearbyAttack() const = 0;
    virtual float ForeheadTacticPathUpdateInterval() const = 0;
};
}
