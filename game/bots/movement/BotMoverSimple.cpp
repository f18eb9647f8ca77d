/*
 * Turns the wanted direction of the base class into turn and throttle, frame by frame, and gives
 * zero axes when there is nothing to follow.
 */
#include "game/bots/movement/BotMoverSimple.h"

#include "engine/base/Log.h"
#include "game/interfaces/bots/navigation/ICalculatorAxes.h"

using namespace engine;

namespace Navigation
{
InputAxes BotMoverSimple::GetAxes(bool ignoreProjectionsComparation)
{
    if (EndedMove() || m_pathManager->IsEmptyPath() || !Advance(ignoreProjectionsComparation))
        return {};
    InputAxes axes = m_actions.RotateOnly
        ? m_calculatorAxes->CalculateOnlyRotate(*m_unit, UnitTargetDirection(), m_actions.RotateOnlyFront)
        : m_calculatorAxes->Calculate(*m_unit, UnitTargetDirection());
    // The remembered side isn't updated here, so the forced side holds while the flag stays set:
    // after a turn of 0.4, a new 0.6 becomes -0.6.
    if (m_actions.ChangeDirectionRotate)
        axes.AxisX = m_oldDirectionRotate ? -std::abs(axes.AxisX) : std::abs(axes.AxisX);
    else
        m_oldDirectionRotate = axes.AxisX > 0;
    return axes;
}

void BotMoverSimple::OnNoNextPoint() const { Log::Error("Не удалось взять следующую точку"); }
}
