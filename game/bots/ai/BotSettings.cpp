/*
 * Ties the shared bot settings to their names in the content and derives the one value that isn't
 * stored there. The derived value depends on a loaded one, so the fields have to be filled in
 * before the start step runs.
 */
#include "game/bots/ai/BotSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotSettings)

void BotSettings::Fields(FieldList& fields)
{
    // The base class lists its own fields first; without this call they would be left out.
    NodeSenderBase::Fields(fields);
    fields("IntervalUpdateBotConditions", m_intervalUpdateBotConditions);
    fields("MinRevengeDelay", m_minRevengeDelay);
    fields("MaxRevengeDelay", m_maxRevengeDelay);
    fields("TargetBotRevengeChance", m_targetBotRevengeChance);
    fields("OneShotTargetCheckDistance", m_oneShotTargetCheckDistance);
    fields("BroForgivenessTimeout", m_broForgivenessTimeout);
    fields("MinUnitsOnBot", m_minUnitsOnBot);
    fields("MaxUnitsOnBot", m_maxUnitsOnBot);
    fields("TypeAgentName", m_typeAgentName);
    fields("DistanceSeeAhead", m_distanceSeeAhead);
    // Values named Sqr are taken as stored and nothing here squares them, so the content has to
    // hold the square: 625 for a distance of 25.
    fields("SqrAchievementPoint", m_sqrAchievementPoint);
    fields("SqrSlowingRadius", m_sqrSlowingRadius);
    fields("AngleEndRotate", m_angleEndRotate);
    fields("AngleSlowingRotate", m_angleSlowingRotate);
    fields("AreaMask", m_areaMask);
    fields("RadiusSearchPointOnNavmesh", m_radiusSearchPointOnNavmesh);
    fields("OffsetGabaritPointsByMoveVertical", m_offsetGabaritPointsByMoveVertical);
    fields("OffsetGabaritPointsByMoveHorizontal", m_offsetGabaritPointsByMoveHorizontal);
    fields("StuckTime", m_stuckTime);
    fields("MaxDistanceSectionPath", m_maxDistanceSectionPath);
    fields("SqrDistanceIgnoreObstacle", m_sqrDistanceIgnoreObstacle);
    fields("ScaleAvoidanceObstacle", m_scaleAvoidanceObstacle);
    fields("AngleRotationInPlace", m_angleRotationInPlace);
    fields("SqrRadiusOfPipePath", m_sqrRadiusOfPipePath);
    fields("SqrDistanceUnionObstacles", m_sqrDistanceUnionObstacles);
    fields("LengthOfStepForFindPointOnNavMesh", m_lengthOfStepForFindPointOnNavMesh);
    fields("DisableLocalNavigation", m_disableLocalNavigation);
    fields("TimeIgnoreNavMeshAfterUpdatePath", m_timeIgnoreNavMeshAfterUpdatePath);
    fields("TimeIgnoreUnitsAfterUpdatePath", m_timeIgnoreUnitsAfterUpdatePath);
    fields("MoveOnlyFront", m_moveOnlyFront);
    fields("SqrDistanceMoveOnlyFront", m_sqrDistanceMoveOnlyFront);
    fields("ChanceAttackFromTheSpot", m_chanceAttackFromTheSpot);
    fields("ChanceForeheadAttack", m_chanceForeheadAttack);
    fields("ChanceNearbyAttack", m_chanceNearbyAttack);
    fields("ForeheadTacticPathUpdateInterval", m_foreheadTacticPathUpdateInterval);
}

void BotSettings::StepStart()
{
    // The squared distance has no entry in the field list and is set only here, so a later change
    // of the plain distance would not reach it. The default of 20 gives 400.
    m_oneShotTargetCheckSqrDistance = m_oneShotTargetCheckDistance * m_oneShotTargetCheckDistance;
}
}
