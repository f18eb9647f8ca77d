#pragma once

#include "game/bots/movement/BotMover.h"

namespace Navigation
{
class ICalculatorAxes;

/// The mover for tank controls: its axes are turn and throttle. It doesn't notice when the unit is stuck.
class BotMoverSimple final : public BotMover
{
public:
    bool LastPathCalculationFailed = false;

    InputAxes GetAxes(bool ignoreProjectionsComparation) override;

private:
    void OnNoNextPoint() const override;

    bool m_oldDirectionRotate = false;   // the last turn was to the right
    engine::Injected<ICalculatorAxes> m_calculatorAxes;
};
}
