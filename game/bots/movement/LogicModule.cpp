#include "game/bots/movement/LogicModule.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "game/bots/obstacles/BotCheckerObstaclesAvoidance.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/ISeekerPointAvoidance.h"
#include "game/interfaces/bots/navigation/ISeekerPointOnNavMesh.h"

using namespace engine;

namespace Navigation
{
using VectorHelp2D3D::From3DTo2D;

bool LogicModule::BeginMove(Ref<IBotMovable> unit, Vec3 target, Vec3 targetDirection)
{
    m_unit = unit;
    if (!unit)
        return false;
    m_target = target;
    m_pauseTimeWait = m_settings->StuckTime();
    m_checkOnlyFront = m_actions.RotateOnlyFront = m_settings->MoveOnlyFront();
    ResetMovementLogic();
    m_beganMove = true;
    return true;
}

ActionsOfMovement LogicModule::WhatShouldDo(const StatusMove& status, bool ignoreProjectionsComparation)
{
    m_actions.Reset();
    if (!m_beganMove)
        return m_actions;
    if (CorrectInputData(status))
        Decide(status, ignoreProjectionsComparation);
    else
        Log::Error("Переданы некорректные входные данные в логический модуль");
    return m_actions;
}

bool LogicModule::CorrectInputData(const StatusMove& status)
{
    if (!m_unit)
        return false;
    if (status.IndexPoint < 0 || status.IndexPoint >= std::ssize(status.CurrentPath))
        m_actions.Error = ErrorCode::IncorrectPath;
    else if (status.IndexSection < 0 || status.IndexSection >= std::ssize(status.Sections))
        m_actions.Error = ErrorCode::IncorrectSection;
    return m_actions.Error == ErrorCode::None;
}

void LogicModule::Decide(const StatusMove& status, bool ignoreProjectionsComparation)
{
    if (status.RecalculatedGlobalPath || status.RecalculatedSectorPath)
        m_timeLastUpdatePath = Time().Time();
    Vec2 position = From3DTo2D(m_unit->Transform()->Position());
    if (status.TakedNewWaypoint)
        TakeWaypoint(status, position);

    Vec2 projection = m_linePath.PointLiesOnTheLine(position)
        ? position
        : m_linePath.GetIntersectWithPerpendicularFromPoint(position);
    if (SqrLength(position - projection) > m_settings->SqrRadiusOfPipePath())
    {
        m_actions.RecalculateSectionPath = true;
        return;
    }
    if (AchievedUnitPoint(position, projection, ignoreProjectionsComparation))
    {
        m_actions.CalculateSeek = false;
        m_actions.EndMove = status.IndexSection + 1 == std::ssize(status.Sections) &&
            status.IndexPoint + 1 == std::ssize(status.CurrentPath);
        m_actions.TakeNextPoint = m_beganMove = !m_actions.EndMove;
        return;
    }
    if (m_setPause)
    {
        m_actions.Pause = !ElapsedTimeOfPause();
        if (m_actions.Pause)
            return;
        CancelOfPause();
    }

    m_actions.RotateOnly =
        IsAngleFromForwardMore(status.UnitTargetDirection, m_settings->AngleRotationInPlace(), m_checkOnlyFront);
    if (!m_actions.RotateOnly)
        ChecksWhenRotationAndMove(m_actions);
    if (!m_settings->DisableLocalNavigation())
        CheckLocalNavigation(m_actions);
}

void LogicModule::TakeWaypoint(const StatusMove& status, Vec2 position)
{
    constexpr int pointsToForgetTrouble = 2;
    if (status.IndexPoint >= pointsToForgetTrouble)
        ResetMovementLogic();
    m_waypoint2D = From3DTo2D(status.CurrentWaypoint);
    m_prevWaypoint2D = From3DTo2D(status.PrevWaypoint);
    m_linePath.ToRebuild(m_prevWaypoint2D, m_waypoint2D);
    m_checkOnlyFront = m_actions.RotateOnlyFront =
        m_settings->MoveOnlyFront() || SqrLength(m_waypoint2D - position) > m_settings->SqrDistanceMoveOnlyFront();
}

/// A waypoint is reached when the unit is near it, or has passed it along the segment.
bool LogicModule::AchievedUnitPoint(Vec2 position, Vec2 projection, bool ignoreProjectionComparation) const
{
    if (SqrLength(m_waypoint2D - position) < m_unit->SqrAchievementPoint())
        return true;
    return !ignoreProjectionComparation &&
        SqrLength(m_waypoint2D - m_prevWaypoint2D) < SqrLength(projection - m_prevWaypoint2D);
}

bool LogicModule::IsAngleFromForwardMore(Vec3 needDirection, float angleCheck, bool checkOnlyFront) const
{
    Vec3 forward = VectorHelp2D3D::ToZero(m_unit->Transform()->Forward());
    return Angle(forward, needDirection) >= angleCheck &&
        (checkOnlyFront || Angle(-forward, needDirection) >= angleCheck);
}

void LogicModule::ChecksWhenRotationAndMove(ActionsOfMovement& actions)
{
    auto recalculateFrom = [&](Vec3 point) {
        actions.RecalculateFromCenterUnit = false;
        actions.RecalculateFromPoint = point;
    };

    if (ElapsedTimeOfIgnoreNavMesh())
        if (std::vector<Vec3> corners = m_seekerPointOnNavMesh->GetPointsOnNavMesh(*m_unit, m_unit->AreaMask());
            corners.size() == 1)
        {
            recalculateFrom(corners.front());   // the last corner of the outline that is still on the mesh
            if (TakeNextEscalationStep(actions))
                return;
        }

    if (!ElapsedTimeOfIgnoreUnits())
        return;
    actions.PotentialCollisions = m_checkerDynamic->PotentialCollisionsDirection(*m_unit, m_target);
    if (!actions.PotentialCollisions.empty() && TakeNextEscalationStep(actions))
        if (std::optional<Vec3> freePoint = m_seekerPointAvoidance->GetPointAvoidanceObstacle(*m_unit))
            recalculateFrom(*freePoint);
}

void LogicModule::ChecksWhenOnlyRotation(ActionsOfMovement& actions)
{
    auto turnOtherWay = [&] { return actions.ChangeDirectionRotate = !std::exchange(m_changedDirectionRotate, true); };

    if (m_checkerNavMesh->CheckDirection(*m_unit, m_target))
    {
        Log::Error("Движение. Вышли за навмеш.");
        if (!turnOtherWay())
            BeginPause(actions);
        return;
    }
    actions.PotentialCollisions = m_checkerDynamic->PotentialCollisionsDirection(*m_unit, m_target);
    if (actions.PotentialCollisions.empty())
        return;
    Log::Error("Движение. столкновение с динамическим препятствием.");
    if (!turnOtherWay())
        TakeNextEscalationStep(actions);
}

/// Returns true when the step was a recalculation, false when it was the pause.
bool LogicModule::TakeNextEscalationStep(ActionsOfMovement& actions)
{
    if (!m_recalculatedSection)
        m_recalculatedSection = actions.RecalculateSectionPath = true;
    else if (!m_recalculatedPath)
        m_recalculatedPath = actions.RecalculateGlobalPath = true;
    else
        BeginPause(actions);
    return !actions.Pause;
}

void LogicModule::CheckLocalNavigation(ActionsOfMovement& actions)
{
    std::vector<PotentialCollision> collisions =
        m_checkerAvoidanceTarget->PotentialCollisionsDirection(*m_unit, m_target);
    bool hadObstacle = std::exchange(m_foundNewAvoidanceObstacle, !collisions.empty());
    if (collisions.empty())
        return;
    actions.FoundNewAvoidanceObstacle = !hadObstacle;
    actions.AvoidanceObstacle = collisions.front().Obstacle;
}

void LogicModule::ResetMovementLogic()
{
    m_changedDirectionRotate = m_recalculatedSection = m_recalculatedPath = false;
}

void LogicModule::BeginPause(ActionsOfMovement& actions) { m_setPause = actions.Pause = true; }

bool LogicModule::ElapsedTimeOfPause()
{
    m_pauseTimeWait -= Time().RealFrameTime();
    if (m_pauseTimeWait >= 0)
        return false;
    m_pauseTimeWait = m_settings->StuckTime();
    return true;
}

void LogicModule::CancelOfPause()
{
    ResetMovementLogic();
    m_setPause = false;
}

bool LogicModule::ElapsedTimeOfIgnoreNavMesh() const
{
    return Time().Time() - m_timeLastUpdatePath >= m_settings->TimeIgnoreNavMeshAfterUpdatePath();
}

bool LogicModule::ElapsedTimeOfIgnoreUnits() const
{
    return Time().Time() - m_timeLastUpdatePath >= m_settings->TimeIgnoreUnitsAfterUpdatePath();
}
}
