/*
 * Runs a move frame by frame between the path manager, which holds the waypoints, and the movement
 * logic, which decides what to do. BeginMove has to succeed first, since it sets the unit and the
 * path. Advance then hands the copy of the path state in m_statusMove to the logic, carries out
 * the answer and bends the wanted direction by the steering. Steps that change the path refresh
 * that copy through ChangedWaypoint, so the logic sees the new waypoint at its next call.
 */
#include "game/bots/movement/BotMover.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/ManagerBlockNavMesh.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
namespace
{
bool FailWith(std::string_view error)
{
    Log::Error(error);
    return false;
}
}

bool BotMover::BeginMove(Ref<IBotMovable> unit, Vec3 target, Vec3 targetDirection)
{
    if (!CorrectInit())
        return false;
    if (!unit)
        return FailWith("Не передан unit который будет двигаться");
    m_unit = unit;
    m_targetPosition = target;
    if (!m_pathManager->BeginMove(unit, target))
        return false;

    m_statusMove.RecalculatedGlobalPath = true;
    m_statusMove.RecalculatedSectorPath = false;
    m_statusMove.Sections = m_pathManager->Sections();
    ChangedWaypoint();
    if (!m_logicalModule->BeginMove(unit, target, targetDirection))
        return FailWith("Логический модуль не хочет работать");
    if (!UpdateUnitTargetDirectionByNext())
        return FailWith("Не удалось обновить управляющий вектор");
    // Set last, so a failure above leaves the flag of an earlier move as it was.
    m_beganMove = true;
    return true;
}

bool BotMover::Advance(bool ignoreProjectionsComparation)
{
    m_statusMove.UnitTargetDirection = m_unitTargetDirection;
    m_actions = m_logicalModule->WhatShouldDo(m_statusMove, ignoreProjectionsComparation);
    // The logic has now seen these marks. They are cleared before the actions below, which set
    // them again for the next call; clearing them afterwards would lose the news of a
    // recalculation.
    m_statusMove.RecalculatedGlobalPath = m_statusMove.RecalculatedSectorPath = m_statusMove.TakedNewWaypoint = false;

    if (m_actions.EndMove)
        m_beganMove = false;
    else if (m_actions.Error == ErrorCode::IncorrectPath)
        RecalculatePath();
    else if (m_actions.Error == ErrorCode::IncorrectSection)
        RecalculateCurrentSection();
    else if (!m_actions.Pause)
    {
        CarryOutActions();
        // The direction carries over from frame to frame, so the steering turns it step by step:
        // (1, 0, 0) plus (0, 0, 1) becomes about (0.71, 0, 0.71).
        m_unitTargetDirection = Normalised(m_unitTargetDirection + CalculateSteering());
        return true;
    }
    return false;
}

void BotMover::CarryOutActions()
{
    // Obstacles come first, so that a new path is asked for only after their blocks have been
    // requested.
    for (const PotentialCollision& collision : m_actions.PotentialCollisions)
        m_managerBlockNavMesh->Block(collision.Obstacle);
    if (m_actions.RecalculateGlobalPath)
        RecalculatePath();
    if (m_actions.RecalculateSectionPath)
        RecalculateCurrentSection();
    if (m_actions.TakeNextSection)
        TakeNextSection();
    if (m_actions.TakeNextPoint)
        TakeNextPoint();
}

std::optional<Vec3> BotMover::RecalculationStart() const
{
    return m_actions.RecalculateFromCenterUnit ? std::nullopt : std::optional(m_actions.RecalculateFromPoint);
}

bool BotMover::RecalculatePath()
{
    if (!m_pathManager->Recalculate(RecalculationStart()))
        return FailWith(Format(
            "Не удалось расчитать путь из точки {0} в точку {1}!", m_unit->Transform()->Position(), m_targetPosition));
    m_statusMove.RecalculatedGlobalPath = true;
    m_statusMove.Sections = m_pathManager->Sections();
    ChangedWaypoint();
    // Without a next waypoint the direction stays as it was, and the recalculation still counts as
    // done.
    UpdateUnitTargetDirectionByNext();
    return true;
}

// BotMoverComplex also calls this for a stuck unit before Advance, when m_actions still holds the
// previous frame's answer, so the start point comes from there.
bool BotMover::RecalculateCurrentSection()
{
    if (!m_pathManager->RecalculateCurrentSection(RecalculationStart()))
        return false;
    m_statusMove.RecalculatedSectorPath = true;
    ChangedWaypoint();
    UpdateUnitTargetDirectionByNext();
    return true;
}

bool BotMover::TakeNextSection()
{
    if (!m_pathManager->TakeNextSection())
        return FailWith("Не удалось взять следующий отрезок пути");
    ChangedWaypoint();
    UpdateUnitTargetDirectionByNext();
    return true;
}

bool BotMover::TakeNextPoint()
{
    if (!m_pathManager->TakeNextPoint())
    {
        OnNoNextPoint();
        return false;
    }
    ChangedWaypoint();
    // Heads for the point just taken, not for the one after it as the recalculations do. The copy
    // read here is fresh only after ChangedWaypoint.
    HeadFor(m_statusMove.CurrentWaypoint);
    return true;
}

void BotMover::ChangedWaypoint()
{
    m_statusMove.IndexSection = m_pathManager->IndexSection();
    m_statusMove.IndexPoint = m_pathManager->IndexPoint();
    m_statusMove.CurrentWaypoint = m_pathManager->CurrentWaypoint();
    m_statusMove.PrevWaypoint = m_pathManager->PrevWaypoint();
    m_statusMove.CurrentPath = m_pathManager->Path();
    m_statusMove.TakedNewWaypoint = true;
}

void BotMover::HeadFor(Vec3 point)
{
    m_unitTargetDirection = Normalised(VectorHelp2D3D::ToZero(point - m_unit->Transform()->Position()));
}

bool BotMover::UpdateUnitTargetDirectionByNext()
{
    std::optional<Vec3> next = m_pathManager->NextWaypoint();
    if (next)
        HeadFor(*next);
    return next.has_value();
}

Vec3 BotMover::CalculateSteering()
{
    constexpr float weightOfNewObstacle = 3;

    m_steeringBehaviors->SetUnit(m_unit);
    m_steeringBehaviors->SetUnitTargetDirection(m_unitTargetDirection);
    // The list outlives the frame, so the last frame's steerings would otherwise be summed in
    // again.
    m_steerings.clear();
    if (m_actions.CalculateSeek)
        m_steerings.push_back(m_steeringBehaviors->Seek(CurrentWaypoint()));
    if (m_actions.AvoidanceObstacle)
    {
        m_steerings.push_back(m_steeringBehaviors->Avoidance(*m_actions.AvoidanceObstacle));
        if (m_actions.FoundNewAvoidanceObstacle)
            m_steerings.back().SetWeight(weightOfNewObstacle);
    }
    return VectorHelp2D3D::ToZero(SteeringBehaviors::SumSteerings(m_steerings, true));
}
}
