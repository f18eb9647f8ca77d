#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/movement/InputAxes.h"
#include "game/bots/movement/LogicModule.h"
#include "game/bots/movement/PathManager.h"
#include "game/bots/movement/SteeringBehaviors.h"
#include "game/interfaces/bots/navigation/IBotMover.h"

namespace Navigation
{
class ManagerBlockNavMesh;

/// Base of the working movers: follows a path, carries out what the movement logic asks for and steers the wanted
/// direction. The variants turn the result into axes.
class BotMover : public engine::Object, public virtual IBotMover
{
public:
    std::vector<engine::Vec3> CurrentPath() const override { return m_pathManager->Path(); }
    engine::Vec3 CurrentWaypoint() const override { return m_pathManager->CurrentWaypoint(); }
    engine::Vec3 UnitTargetDirection() const override { return m_unitTargetDirection; }
    bool EndedMove() const override { return !m_beganMove; }
    bool BeganMove() const override { return m_beganMove; }
    bool Pause() const override { return m_actions.Pause; }
    bool ThisUnitIsMovingNow(const IBotMovable& unit) const override { return m_unit && &*m_unit == &unit; }

    /// When it fails, a move that was under way goes on.
    bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) override;

protected:
    /// One frame of the move. Returns false when the unit gets no axes: at the end, on an error and during a pause.
    bool Advance(bool ignoreProjectionsComparation);
    bool RecalculateCurrentSection();
    virtual void OnNoNextPoint() const = 0;

    engine::Ref<IBotMovable> m_unit;
    ActionsOfMovement m_actions;   // of this frame
    engine::Injected<PathManager> m_pathManager;

private:
    bool CorrectInit() const
    {
        return m_pathManager && m_steeringBehaviors && m_managerBlockNavMesh && m_logicalModule;
    }
    void CarryOutActions();
    std::optional<engine::Vec3> RecalculationStart() const;
    bool RecalculatePath();
    bool TakeNextSection();
    bool TakeNextPoint();
    void ChangedWaypoint();
    void HeadFor(engine::Vec3 point);
    bool UpdateUnitTargetDirectionByNext();
    engine::Vec3 CalculateSteering();

    engine::Vec3 m_targetPosition;
    engine::Vec3 m_unitTargetDirection;
    bool m_beganMove = false;
    StatusMove m_statusMove;
    SteeringBehaviors::Steerings m_steerings;   // reused in every frame

    engine::Injected<SteeringBehaviors> m_steeringBehaviors;
    engine::Injected<ManagerBlockNavMesh> m_managerBlockNavMesh;
    engine::Injected<IMoveLogic> m_logicalModule;
};
}
