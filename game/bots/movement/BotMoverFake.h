/*
 * Fills the place of a mover where no movement is wanted: it refuses each start, reports the move
 * as ended and gives zero axes, so code that waits for the end of a move goes on at once.
 */
#pragma once

#include "game/bots/movement/InputAxes.h"
#include "game/interfaces/bots/navigation/IBotMover.h"

namespace Navigation
{
/// The mover of bots that another client drives. It never moves.
class BotMoverFake final : public engine::Object, public virtual IBotMover
{
public:
    bool LastPathCalculationFailed = false;

    std::vector<engine::Vec3> CurrentPath() const override { return {}; }
    engine::Vec3 CurrentWaypoint() const override { return {}; }
    engine::Vec3 UnitTargetDirection() const override { return {}; }
    bool EndedMove() const override { return true; }
    bool BeganMove() const override { return false; }
    // The refusal matches BeganMove, which stays false.
    bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) override
    {
        return false;
    }
    InputAxes GetAxes(bool ignoreProjectionsComparation) override { return {}; }
    bool Pause() const override { return false; }
    bool ThisUnitIsMovingNow(const IBotMovable& unit) const override { return false; }
};
}
