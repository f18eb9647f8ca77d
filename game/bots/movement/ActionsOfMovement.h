/*
 * Carries the decisions of the movement logic to the mover, which acts on them in the same frame.
 * BotMover::Advance looks at EndMove first, then at Error, then at Pause, and carries out the
 * other requests when none of these applies. Requests can be combined, so one frame may both
 * recalculate the path and take the next point.
 */
#pragma once

#include "engine/base/Format.h"
#include "game/bots/obstacles/PotentialCollision.h"

namespace Navigation
{
/// What was inconsistent in a mover's report.
ENGINE_ENUM(ErrorCode, None = 0, IncorrectPath = 1, IncorrectSection = 2)

/// What the movement logic asks a mover to do in one frame.
struct ActionsOfMovement
{
    bool EndMove = false;
    bool RecalculateGlobalPath = false;
    bool RecalculateSectionPath = false;
    bool TakeNextSection = false;
    bool TakeNextPoint = false;
    // BotMoverSimple then turns on the spot with zero throttle.
    bool RotateOnly = false;
    // Forces the side opposite to the last turn that was made without this flag.
    bool ChangeDirectionRotate = false;
    bool Pause = false;
    ErrorCode Error = ErrorCode::None;
    engine::Ref<IObstacle> AvoidanceObstacle;
    std::vector<PotentialCollision> PotentialCollisions;   // vehicles in the way
    bool FoundNewAvoidanceObstacle = false;   // AvoidanceObstacle appeared in this frame
    engine::Vec3 RecalculateFromPoint;
    bool RecalculateFromCenterUnit = true;   // instead of RecalculateFromPoint
    bool CalculateSeek = true;
    bool RotateOnlyFront = false;

    void RecalculateFrom(engine::Vec3 point)
    {
        RecalculateFromPoint = point;
        RecalculateFromCenterUnit = false;
    }
    // Keeps the point and RotateOnlyFront; the rest returns to its defaults.
    // RecalculateFromCenterUnit is true again, so the kept point has no effect until that flag is
    // cleared.
    void Reset() { *this = {.RecalculateFromPoint = RecalculateFromPoint, .RotateOnlyFront = RotateOnlyFront}; }
    ActionsOfMovement Clone() const { return *this; }
    std::string ToString() const
    {
        return engine::Format("EndMove: {0}\nRecalculateGlobalPath: {1}\nRecalculateSectionPath: {2}\n"
                              "TakeNextSection: {3}\nTakeNextPoint: {4}\nRotateOnly: {5}\nChangeDirectionRotate: {6}\n"
                              "Pause: {7}\nAvoidanceObstacle: {8}\nBlockObstacles: {9}\n",
                   EndMove, RecalculateGlobalPath, RecalculateSectionPath, TakeNextSection, TakeNextPoint, RotateOnly,
                   ChangeDirectionRotate, Pause, !AvoidanceObstacle, int(PotentialCollisions.size())) +
            engine::Format("Error: {0}\nFoundNewAvoidanceObstacle: {1}RecalculateFromPoint: {2}\n"
                           "RecalculateFromCenterUnit: {3}\nCalculateSeek: {4}\nRotateOnlyFront: {5}",
                Error, FoundNewAvoidanceObstacle, RecalculateFromPoint, RecalculateFromCenterUnit, CalculateSeek,
                RotateOnlyFront);
    }
};
}
