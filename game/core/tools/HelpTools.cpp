/*
 * Small helpers for control input, angles, object paths and colour text.
 */
#include "game/core/tools/HelpTools.h"

#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "game/core/text/TextTools.h"
#include "game/core/tools/SceneTools.h"

#include <bit>

using namespace engine;

namespace KV::HelpTools
{
/// Scales the number's bit pattern, which is close to its logarithm. The controls are tuned to this approximation.
double PowerA(double a, double b)
{
    constexpr int64_t one = int64_t(1072632447) << 32;
    return std::bit_cast<double>(int64_t(double(std::bit_cast<int64_t>(a) - one) * b + double(one)));
}

float ApplySensitivity(float value, float sensitivity)
{
    if (Approximately(sensitivity, 0.5f, 1e-6f))
        return value;
    // The curve's weight is 0 at a sensitivity of 0.5 and 1 at either end. At 0.25 it is 0.5, so
    // an input of 0.5 gives 0.25 + 0.0625 = 0.3125.
    float share = std::abs(1 - 2 * sensitivity);
    if (sensitivity < 0.5f)
        return (1 - share) * value + share * value * value * value;
    constexpr double third = 0.3333333432674408;   // in single precision
    // PowerA needs a positive base, so the curve bends the size and the sign returns at the end.
    float size = std::abs(value);
    float bent = size * (1 - share) + share * float(PowerA(size, third));
    return value < 0 ? -bent : bent;
}

float ClampAngle(float value, float min, float max)
{
    // The lower bound is tested first: within -30..30, an angle of 180 lies outside both and
    // becomes -30. An angle inside is returned as given, so 350 stays 350.
    if (AngleDifference(value, min) > 0)
        return min;
    return AngleDifference(value, max) < 0 ? max : value;
}

std::string GetGameObjectPath(SceneObject& object) { return "/" + GetFullTransformName(object); }

std::string MakeFirstLetterBigAndSmallAnother(const std::string& text)
{
    return Upper(Characters(text, 0, 1)) + Lower(Characters(text, 1));
}

std::string To2DToolKitColorFormatString(Colour colour, const std::string& prefix)
{
    return prefix + ToHex(colour).substr(1) + Format("{0:X2}", ToColor(colour.a));
}
}
