/*
 * Turns a mover's report for one frame into a set of orders. BeginMove arms a move; WhatShouldDo
 * then checks the report and hands it to Decide, where the first case that applies wins: off the
 * path, waypoint reached, pause running. Otherwise the unit turns or drives, and the checks for
 * trouble may add to the orders. The segment, the time of the last path update and the escalation
 * outlive a frame, so one instance follows one unit at a time and needs each new waypoint
 * reported.
 */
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

namespace
{
// The path is checked before the sections, so a report with both indexes wrong yields
// IncorrectPath. An empty list fails too, since index 0 is already past its end.
ErrorCode ErrorOf(const StatusMove& status)
{
    if (status.IndexPoint < 0 || status.IndexPoint >= std::ssize(status.CurrentPath))
        return ErrorCode::IncorrectPath;
    if (status.IndexSection < 0 || status.IndexSection >= std::ssize(status.Sections))
        return ErrorCode::IncorrectSection;
    return ErrorCode::None;
}

// With 3 sections and 4 points in the current one, this holds only at section 2, point 3.
bool IsAtLastPoint(const StatusMove& status)
{
    return status.IndexSection + 1 == std::ssize(status.Sections) &&
        status.IndexPoint + 1 == std::ssize(status.CurrentPath);
}
}

bool LogicModule::BeginMove(Ref<IBotMovable> unit, Vec3 target, Vec3 targetDirection)
{
    // Stored before the null check, so a failed call also drops the previous unit. WhatShouldDo
    // then refuses to decide, even if a move was under way.
    m_unit = unit;
    if (!unit)
        return false;
    m_target = target;
    m_checkOnlyFront = m_settings->MoveOnlyFront();
    m_escalation.Forget();
    m_escalation.RestartPause();
    m_beganMove = true;
    return true;
}

ActionsOfMovement LogicModule::WhatShouldDo(const StatusMove& status, bool ignoreProjectionsComparation)
{
    ActionsOfMovement nothing{.RotateOnlyFront = m_checkOnlyFront};
    if (!m_beganMove)
        return nothing;
    if (m_unit)
        nothing.Error = ErrorOf(status);
    if (m_unit && nothing.Error == ErrorCode::None)
        return Decide(status, ignoreProjectionsComparation);
    Log::Error("Переданы некорректные входные данные в логический модуль");
    return nothing;
}

ActionsOfMovement LogicModule::Decide(const StatusMove& status, bool ignoreProjectionsComparation)
{
    // Must come before the checks for trouble: they measure the path's age from here and hold off
    // while it is fresh.
    if (status.RecalculatedGlobalPath || status.RecalculatedSectorPath)
        m_timeLastUpdatePath = Time().Time();
    const Vec2 position = From3DTo2D(m_unit->Transform()->Position());
    // Goes first because it rebuilds the line that NearestOnPath measures against and may change
    // m_checkOnlyFront, which is copied into the actions below.
    if (status.TakedNewWaypoint)
        TakeWaypoint(status, position);

    ActionsOfMovement actions{.RotateOnlyFront = m_checkOnlyFront};
    const Vec2 projection = NearestOnPath(position);
    // Both sides are squared: with a limit of 4, a unit 3 off the line gives 9 and has its section
    // recalculated. Nothing else is decided in that frame.
    if (SqrLength(position - projection) > m_settings->SqrRadiusOfPipePath())
    {
        actions.RecalculateSectionPath = true;
        return actions;
    }
    if (AchievedUnitPoint(position, projection, ignoreProjectionsComparation))
    {
        actions.CalculateSeek = false;
        actions.EndMove = IsAtLastPoint(status);
        // Reaching the last point also ends the move here, so later calls return at the
        // m_beganMove check until BeginMove is called again.
        actions.TakeNextPoint = m_beganMove = !actions.EndMove;
        return actions;
    }
    // Comes after the waypoint check, so a pausing unit can still take a point it has reached.
    // While the pause lasts, no check runs that could escalate further.
    actions.Pause = m_escalation.IsPausing(m_settings->StuckTime());
    if (actions.Pause)
        return actions;

    actions.RotateOnly = MustTurnOnSpot(status.UnitTargetDirection);
    if (!actions.RotateOnly)
        ChecksWhenRotationAndMove(actions);
    if (!m_settings->DisableLocalNavigation())
        CheckLocalNavigation(actions);
    return actions;
}

void LogicModule::TakeWaypoint(const StatusMove& status, Vec2 position)
{
    constexpr int pointsToForgetTrouble = 2;
    // Recalculating a section sets its index back to 0, so the first points after it don't prove
    // that the trouble is over. Only from index 2 on is the escalation forgotten.
    if (status.IndexPoint >= pointsToForgetTrouble)
        m_escalation.Forget();
    m_waypoint2D = From3DTo2D(status.CurrentWaypoint);
    m_prevWaypoint2D = From3DTo2D(status.PrevWaypoint);
    m_linePath.ToRebuild(m_prevWaypoint2D, m_waypoint2D);
    // Reversing is allowed only towards a near waypoint, and only if the settings don't forbid it.
    // The choice holds until the next waypoint is taken.
    m_checkOnlyFront =
        m_settings->MoveOnlyFront() || SqrLength(m_waypoint2D - position) > m_settings->SqrDistanceMoveOnlyFront();
}

Vec2 LogicModule::NearestOnPath(Vec2 position) const
{
    return m_linePath.PointLiesOnTheLine(position) ? position
                                                   : m_linePath.GetIntersectWithPerpendicularFromPoint(position);
}

/// A waypoint is reached when the unit is near it, or has passed it along the segment.
bool LogicModule::AchievedUnitPoint(Vec2 position, Vec2 projection, bool ignoreProjectionComparation) const
{
    if (SqrLength(m_waypoint2D - position) < m_unit->SqrAchievementPoint())
        return true;
    // With the previous waypoint at 0, the waypoint at 10 and the projection at 12, 100 < 144
    // counts as passed.
    return !ignoreProjectionComparation &&
        SqrLength(m_waypoint2D - m_prevWaypoint2D) < SqrLength(projection - m_prevWaypoint2D);
}

bool LogicModule::MustTurnOnSpot(Vec3 wantedDirection) const
{
    const float widest = m_settings->AngleRotationInPlace();
    const Vec3 forward = VectorHelp2D3D::ToZero(m_unit->Transform()->Forward());
    // With a limit of 60 degrees and a wanted direction 150 degrees from the front, the rear is
    // only 30 degrees off. The unit then drives backwards, unless only the front counts.
    return Angle(forward, wantedDirection) >= widest &&
        (m_checkOnlyFront || Angle(-forward, wantedDirection) >= widest);
}

void LogicModule::ChecksWhenRotationAndMove(ActionsOfMovement& actions)
{
    // Exactly one returned corner counts as trouble with the mesh; none or several lead on to the
    // check for dynamic obstacles.
    if (IsPathOlderThan(m_settings->TimeIgnoreNavMeshAfterUpdatePath()))
        if (std::vector<Vec3> corners = m_seekerPointOnNavMesh->GetPointsOnNavMesh(*m_unit, m_unit->AreaMask());
            corners.size() == 1)
        {
            actions.RecalculateFrom(corners.front());   // the last corner of the outline that is still on the mesh
            m_escalation.TakeNextStep(actions);
            if (!actions.Pause)
                return;
        }

    if (!IsPathOlderThan(m_settings->TimeIgnoreUnitsAfterUpdatePath()))
        return;
    actions.PotentialCollisions = m_checkerDynamic->PotentialCollisionsDirection(*m_unit, m_target);
    if (actions.PotentialCollisions.empty())
        return;
    m_escalation.TakeNextStep(actions);
    if (actions.Pause)
        return;
    if (std::optional<Vec3> freePoint = m_seekerPointAvoidance->GetPointAvoidanceObstacle(*m_unit))
        actions.RecalculateFrom(*freePoint);
}

void LogicModule::ChecksWhenOnlyRotation(ActionsOfMovement& actions)
{
    if (m_checkerNavMesh->CheckDirection(*m_unit, m_target))
    {
        Log::Error("Движение. Вышли за навмеш.");
        if (!m_escalation.TurnOtherWay(actions))
            m_escalation.Pause(actions);
        return;
    }
    actions.PotentialCollisions = m_checkerDynamic->PotentialCollisionsDirection(*m_unit, m_target);
    if (actions.PotentialCollisions.empty())
        return;
    Log::Error("Движение. столкновение с динамическим препятствием.");
    if (!m_escalation.TurnOtherWay(actions))
        m_escalation.TakeNextStep(actions);
}

void LogicModule::CheckLocalNavigation(ActionsOfMovement& actions)
{
    std::vector<PotentialCollision> collisions =
        m_checkerAvoidanceTarget->PotentialCollisionsDirection(*m_unit, m_target);
    // Keeps this frame's result and yields that of the last check. An obstacle is thus reported as
    // new only when the check before found none; one that directly follows another is not new,
    // though AvoidanceObstacle is still updated.
    bool hadObstacle = std::exchange(m_foundNewAvoidanceObstacle, !collisions.empty());
    if (collisions.empty())
        return;
    actions.FoundNewAvoidanceObstacle = !hadObstacle;
    actions.AvoidanceObstacle = collisions.front().Obstacle;
}

bool LogicModule::IsPathOlderThan(float seconds) const { return Time().Time() - m_timeLastUpdatePath >= seconds; }
}
