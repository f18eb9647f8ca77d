/*
 * Answers every bot setting with zero, false or an empty string. Nothing is read from a template
 * or a file, so bots that take their settings from here get no delays, distances, angles or
 * chances to work with. Code that divides by one of these values must allow for zero.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInBotSettings final : public StandIn<IBotSettings>
{
public:
    float IntervalUpdateBotConditions() const override { return {}; }
    // The least and the greatest delay are both 0, so a range built from them holds the single
    // value 0.
    float MinRevengeDelay() const override { return {}; }
    float MaxRevengeDelay() const override { return {}; }
    float TargetBotRevengeChance() const override { return {}; }
    float OneShotTargetCheckDistance() const override { return {}; }
    // Agrees with OneShotTargetCheckDistance, as 0 * 0 = 0. A change to one of the two needs the
    // matching value in the other.
    float OneShotTargetCheckSqrDistance() const override { return {}; }
    float BroForgivenessTimeout() const override { return {}; }
    int MinUnitsOnBot() const override { return {}; }
    int MaxUnitsOnBot() const override { return {}; }
    std::string TypeAgentName() const override { return {}; }
    float DistanceSeeAhead() const override { return {}; }
    float SqrAchievementPoint() const override { return {}; }
    float SqrSlowingRadius() const override { return {}; }
    float AngleEndRotate() const override { return {}; }
    float AngleSlowingRotate() const override { return {}; }
    // No bit is set in 0, so as a mask it lets no area through.
    int AreaMask() const override { return {}; }
    float RadiusSearchPointOnNavmesh() const override { return {}; }
    float OffsetGabaritPointsByMoveVertical() const override { return {}; }
    float OffsetGabaritPointsByMoveHorizontal() const override { return {}; }
    float StuckTime() const override { return {}; }
    float MaxDistanceSectionPath() const override { return {}; }
    float SqrDistanceIgnoreObstacle() const override { return {}; }
    float ScaleAvoidanceObstacle() const override { return {}; }
    float AngleRotationInPlace() const override { return {}; }
    float SqrRadiusOfPipePath() const override { return {}; }
    float SqrDistanceUnionObstacles() const override { return {}; }
    float LengthOfStepForFindPointOnNavMesh() const override { return {}; }
    bool DisableLocalNavigation() const override { return {}; }
    float TimeIgnoreNavMeshAfterUpdatePath() const override { return {}; }
    float TimeIgnoreUnitsAfterUpdatePath() const override { return {}; }
    bool MoveOnlyFront() const override { return {}; }
    float SqrDistanceMoveOnlyFront() const override { return {}; }
    // The three attack chances are all 0, so their sum is 0 as well and can't serve as a divisor
    // for weighting them.
    uint8_t ChanceAttackFromTheSpot() const override { return {}; }
    uint8_t ChanceForeheadAttack() const override { return {}; }
    uint8_t ChanceNearbyAttack() const override { return {}; }
    float ForeheadTacticPathUpdateInterval() const override { return {}; }
};

ENGINE_CLASS(StandInBotSettings)
}
