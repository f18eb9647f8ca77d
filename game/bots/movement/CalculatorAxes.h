#pragma once

#include "engine/base/objects/Object.h"
#include "game/bots/movement/InputAxes.h"
#include "game/interfaces/bots/navigation/ICalculatorAxes.h"

namespace Navigation
{
/// Turns a wanted direction into the turn and throttle axes of tank controls.
class CalculatorAxes final : public engine::Object, public virtual ICalculatorAxes
{
public:
    /// Reverses, with the turn mirrored, towards a direction that lies behind the unit.
    InputAxes Calculate(const IBotMovable& unit, engine::Vec3 steering) override;
    InputAxes CalculateOnlyRotate(const IBotMovable& unit, engine::Vec3 steering, bool rotateOnlyFront) override;
};
}
