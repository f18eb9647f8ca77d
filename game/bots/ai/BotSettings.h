/*
 * Holds the tuning values of the bots and hands them out through a read-only interface. The
 * initialisers below are the starting values, the field list lets the content replace them, and
 * the start step then computes the one derived value. After that the getters only return what is
 * stored, so readers can call them at any rate and in any order.
 */
#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/bots/IBotSettings.h"

namespace KV
{
/// The tuning values that all bots of a battle share.
class BotSettings final : public NodeSenderBase, public virtual IBotSettings
{
public:
    void Fields(engine::FieldList& fields) override;
    // Computes the squared check distance, so it has to run after the fields are loaded and before
    // anyone reads that value.
    void StepStart() override;

    // The updater of the item conditions waits until its summed frame time exceeds this, so a pass
    // comes in the first frame after the interval, not exactly on it.
    float IntervalUpdateBotConditions() const override { return m_intervalUpdateBotConditions; }
    float MinRevengeDelay() const override { return m_minRevengeDelay; }
    float MaxRevengeDelay() const override { return m_maxRevengeDelay; }
    float TargetBotRevengeChance() const override { return m_targetBotRevengeChance; }
    float OneShotTargetCheckDistance() const override { return m_oneShotTargetCheckDistance; }
    // Returns 0 until StepStart has run. It lets a caller compare squared lengths without taking a
    // root.
    float OneShotTargetCheckSqrDistance() const override { return m_oneShotTargetCheckSqrDistance; }
    float BroForgivenessTimeout() const override { return m_broForgivenessTimeout; }
    int MinUnitsOnBot() const override { return m_minUnitsOnBot; }
    int MaxUnitsOnBot() const override { return m_maxUnitsOnBot; }
    // Returns a copy of the string, so a caller that needs it often should keep it.
    std::string TypeAgentName() const override { return m_typeAgentName; }
    float DistanceSeeAhead() const override { return m_distanceSeeAhead; }
    float SqrAchievementPoint() const override { return m_sqrAchievementPoint; }
    float SqrSlowingRadius() const override { return m_sqrSlowingRadius; }
    float AngleEndRotate() const override { return m_angleEndRotate; }
    float AngleSlowingRotate() const override { return m_angleSlowingRotate; }
    int AreaMask() const override { return m_areaMask; }
    float RadiusSearchPointOnNavmesh() const override { return m_radiusSearchPointOnNavmesh; }
    float OffsetGabaritPointsByMoveVertical() const override { return m_offsetGabaritPointsByMoveVertical; }
    float OffsetGabaritPointsByMoveHorizontal() const override { return m_offsetGabaritPointsByMoveHorizontal; }
    float StuckTime() const override { return m_stuckTime; }
    float MaxDistanceSectionPath() const override { return m_maxDistanceSectionPath; }
    float SqrDistanceIgnoreObstacle() const override { return m_sqrDistanceIgnoreObstacle; }
    float ScaleAvoidanceObstacle() const override { return m_scaleAvoidanceObstacle; }
    float AngleRotationInPlace() const override { return m_angleRotationInPlace; }
    float SqrRadiusOfPipePath() const override { return m_sqrRadiusOfPipePath; }
    float SqrDistanceUnionObstacles() const override { return m_sqrDistanceUnionObstacles; }
    float LengthOfStepForFindPointOnNavMesh() const override { return m_lengthOfStepForFindPointOnNavMesh; }
    bool DisableLocalNavigation() const override { return m_disableLocalNavigation; }
    float TimeIgnoreNavMeshAfterUpdatePath() const override { return m_timeIgnoreNavMeshAfterUpdatePath; }
    float TimeIgnoreUnitsAfterUpdatePath() const override { return m_timeIgnoreUnitsAfterUpdatePath; }
    bool MoveOnlyFront() const override { return m_moveOnlyFront; }
    float SqrDistanceMoveOnlyFront() const override { return m_sqrDistanceMoveOnlyFront; }
    // The three attack chances are whole numbers from 0 to 255 by type. Arithmetic on them is done
    // in int, so their sum can't wrap unless it is stored back in a uint8_t.
    uint8_t ChanceAttackFromTheSpot() const override { return m_chanceAttackFromTheSpot; }
    uint8_t ChanceForeheadAttack() const override { return m_chanceForeheadAttack; }
    uint8_t ChanceNearbyAttack() const override { return m_chanceNearbyAttack; }
    float ForeheadTacticPathUpdateInterval() const override { return m_foreheadTacticPathUpdateInterval; }

private:
    float m_intervalUpdateBotConditions = 2;
    float m_minRevengeDelay = 0;
    float m_maxRevengeDelay = 3;
    float m_targetBotRevengeChance = 85;
    float m_oneShotTargetCheckDistance = 20;
    // Derived in StepStart and absent from the field list, so a value for it in the content would
    // have no effect.
    float m_oneShotTargetCheckSqrDistance = 0;
    float m_broForgivenessTimeout = 40;
    int m_minUnitsOnBot = 2;
    int m_maxUnitsOnBot = 3;
    std::string m_typeAgentName = "Tank";
    float m_distanceSeeAhead = 10;
    // Stored already squared, as are the other Sqr values: 1 stands for a distance of 1, and the 3
    // below for about 1.73.
    float m_sqrAchievementPoint = 1;
    float m_sqrSlowingRadius = 3;
    float m_angleEndRotate = 5;
    float m_angleSlowingRotate = 10;
    int m_areaMask = 0;
    float m_radiusSearchPointOnNavmesh = 8;
    float m_offsetGabaritPointsByMoveVertical = 2;
    float m_offsetGabaritPointsByMoveHorizontal = 1;
    float m_stuckTime = 10;
    // A plain distance, unlike the squared one on the next line, where 15 stands for about 3.87.
    float m_maxDistanceSectionPath = 75;
    float m_sqrDistanceIgnoreObstacle = 15;
    float m_scaleAvoidanceObstacle = 1.5f;
    float m_angleRotationInPlace = 40;
    // The square of 100.
    float m_sqrRadiusOfPipePath = 10000;
    float m_sqrDistanceUnionObstacles = 0;
    float m_lengthOfStepForFindPointOnNavMesh = 5;
    bool m_disableLocalNavigation = false;
    float m_timeIgnoreNavMeshAfterUpdatePath = 2;
    float m_timeIgnoreUnitsAfterUpdatePath = 1;
    bool m_moveOnlyFront = false;
    // The square of 25.
    float m_sqrDistanceMoveOnlyFront = 625;
    // The defaults of the three attack chances add up to 100: 15 + 35 + 50.
    uint8_t m_chanceAttackFromTheSpot = 15;
    uint8_t m_chanceForeheadAttack = 35;
    uint8_t m_chanceNearbyAttack = 50;
    float m_foreheadTacticPathUpdateInterval = 2;
};
}
