/*
 * Projects the wanted direction on the unit's right and forward vectors and reads the turn from
 * the first and the throttle from the second.
 */
#include "game/bots/movement/CalculatorAxes.h"

#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
namespace
{
float SignOf(float x) { return float((x > 0) - (x < 0)); }

float Lateral(const IBotMovable& unit, Vec3 steering)
{
    constexpr float turnGain = 3;
    // The gain gives full turn from a projection of about 0.33 on; 0.2 gives 0.6.
    return Limit(turnGain * Dot(VectorHelp2D3D::ToZero(unit.Transform()->Right()), steering), -1.f, 1.f);
}

float Longitudinal(const IBotMovable& unit, Vec3 steering)
{
    return Dot(VectorHelp2D3D::ToZero(unit.Transform()->Forward()), steering);
}
}

InputAxes CalculatorAxes::Calculate(const IBotMovable& unit, Vec3 steering)
{
    float throttle = SignOf(Longitudinal(unit, steering));
    // Forward -0.8 and right 0.2 give throttle -1 and turn -0.6.
    return {Lateral(unit, steering) * throttle, throttle};
}

InputAxes CalculatorAxes::CalculateOnlyRotate(const IBotMovable& unit, Vec3 steering, bool rotateOnlyFront)
{
    // The back may face the direction when it is nearer; a direction exactly to the side counts as
    // behind.
    bool turnsItsBack = !rotateOnlyFront && Longitudinal(unit, steering) <= 0;
    float turn = SignOf(Lateral(unit, steering));
    return {turnsItsBack ? -turn : turn, 0};
}
}
