#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/movement/ActionsOfMovement.h"
#include "game/bots/movement/Escalation.h"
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

/// Decides in each frame of a move whether to take the next waypoint, turn on the spot or deal with trouble.
class LogicModule final : public engine::Object, public virtual IMoveLogic
{
public:
    bool BeganMove() const override { return m_beganMove; }
    /// A pause that is running starts again at full length.
    bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) override;
    ActionsOfMovement WhatShouldDo(const StatusMove& status, bool ignoreProjectionsComparation) override;
    bool ThisUnitIsMovingNow(const IBotMovable& unit) const override { return m_unit && &*m_unit == &unit; }

    /// Looks for trouble while turning on the spot. WhatShouldDo leaves it out.
    void ChecksWhenOnlyRotation(ActionsOfMovement& actions);

private:
    ActionsOfMovement Decide(const StatusMove& status, bool ignoreProjectionsComparation);
    void TakeWaypoint(const StatusMove& status, engine::Vec2 position);
    engine::Vec2 NearestOnPath(engine::Vec2 position) const;
    bool AchievedUnitPoint(engine::Vec2 position, engine::Vec2 projection, bool ignoreProjectionComparation) const;
    bool MustTurnOnSpot(engine::Vec3 wantedDirection) const;
    void ChecksWhenRotationAndMove(ActionsOfMovement& actions);
    void CheckLocalNavigation(ActionsOfMovement& actions);
    bool IsPathOlderThan(float seconds) const;

    engine::Ref<IBotMovable> m_unit;
    engine::Vec3 m_target;
    bool m_beganMove = false;
    double m_timeLastUpdatePath = 0;

    // The segment that is being driven
    engine::Vec2 m_prevWaypoint2D;
    engine::Vec2 m_waypoint2D;
    Line2D m_linePath{0, 0, 0};
    bool m_checkOnlyFront = false;   // the unit may not reverse along it

    Escalation m_escalation;
    bool m_foundNewAvoidanceObstacle = false;

    engine::Injected<KV::IBotSettings> m_settings;
    engine::Injected<ISeekerPointOnNavMesh> m_seekerPointOnNavMesh{"SeekerPointOnNavMeshByObstacle"};
    engine::Injected<IBotCheckerObstacles> m_checkerNavMesh{"BotCheckerOutNavMesh"};
    engine::Injected<IBotCheckerObstacles> m_checkerDynamic{"BotCheckerObstaclesDynamic"};
    engine::Injected<BotCheckerObstaclesAvoidance> m_checkerAvoidanceTarget;
    engine::Injected<ISeekerPointAvoidance> m_seekerPointAvoidance;
};
}
