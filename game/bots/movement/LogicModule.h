#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/movement/ActionsOfMovement.h"
#include "game/bots/movement/StatusMove.h"
#include "game/bots/obstacles/Line2D.h"
#include "game/interfaces/bots/navigation/ILogicMoveModule.h"

namespace KV
{
class IBotSettings;
}

namespace Navigation
{
class BotCheckerObstaclesAvoidance;
class IBotCheckerObstacles;
class ISeekerPointAvoidance;
class ISeekerPointOnNavMesh;

using IMoveLogic = ILogicMoveModule<StatusMove, ActionsOfMovement>;

/// Decides in each frame of a move whether to take the next waypoint, turn on the spot or deal with trouble. Trouble is
/// met in steps: recalculate the section, then the whole path, then pause.
class LogicModule final : public engine::Object, public virtual IMoveLogic
{
public:
    bool BeganMove() const override { return m_beganMove; }
    /// A pause that is running starts again at full length.
    bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) override;
    ActionsOfMovement WhatShouldDo(const StatusMove& status, bool ignoreProjectionsComparation) override;
    bool ThisUnitIsMovingNow(const IBotMovable& unit) const override { return m_unit && &*m_unit == &unit; }

    /// The steps for trouble while turning on the spot. They begin with turning the other way.
    void ChecksWhenOnlyRotation(ActionsOfMovement& actions);

private:
    void Decide(const StatusMove& status, bool ignoreProjectionsComparation);
    bool CorrectInputData(const StatusMove& status);
    void TakeWaypoint(const StatusMove& status, engine::Vec2 position);
    bool AchievedUnitPoint(engine::Vec2 position, engine::Vec2 projection, bool ignoreProjectionComparation) const;
    bool IsAngleFromForwardMore(engine::Vec3 needDirection, float angleCheck, bool checkOnlyFront) const;
    void ChecksWhenRotationAndMove(ActionsOfMovement& actions);
    void CheckLocalNavigation(ActionsOfMovement& actions);
    bool TakeNextEscalationStep(ActionsOfMovement& actions);

    void ResetMovementLogic();
    void BeginPause(ActionsOfMovement& actions);
    bool ElapsedTimeOfPause();
    void CancelOfPause();
    bool ElapsedTimeOfIgnoreNavMesh() const;
    bool ElapsedTimeOfIgnoreUnits() const;

    engine::Ref<IBotMovable> m_unit;
    engine::Vec3 m_target;
    bool m_beganMove = false;
    ActionsOfMovement m_actions;

    // The segment that is being driven
    engine::Vec2 m_prevWaypoint2D;
    engine::Vec2 m_waypoint2D;
    Line2D m_linePath{0, 0, 0};
    bool m_checkOnlyFront = false;   // the unit may not reverse along it

    // The steps already taken for the current trouble
    bool m_changedDirectionRotate = false;
    bool m_recalculatedSection = false;
    bool m_recalculatedPath = false;
    bool m_setPause = false;
    float m_pauseTimeWait = 0;   // unscaled seconds

    double m_timeLastUpdatePath = 0;
    bool m_foundNewAvoidanceObstacle = false;

    engine::Injected<KV::IBotSettings> m_settings;
    engine::Injected<ISeekerPointOnNavMesh> m_seekerPointOnNavMesh{"SeekerPointOnNavMeshByObstacle"};
    engine::Injected<IBotCheckerObstacles> m_checkerNavMesh{"BotCheckerOutNavMesh"};
    engine::Injected<IBotCheckerObstacles> m_checkerDynamic{"BotCheckerObstaclesDynamic"};
    engine::Injected<BotCheckerObstaclesAvoidance> m_checkerAvoidanceTarget;
    engine::Injected<ISeekerPointAvoidance> m_seekerPointAvoidance;
};
}
