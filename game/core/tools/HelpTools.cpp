#include "game/core/tools/HelpTools.h"

#include "engine/base/Text.h"

#include <bit>

using namespace engine;

namespace KV::HelpTools
{
namespace
{
/// A fast approximation of pow(a, b) from the number's bits, within a few per cent. The controls are tuned to it.
double PowerA(double a, double b)
{
    constexpr int64_t one = int64_t(1072632447) << 32;
    return std::bit_cast<double>(int64_t(double(std::bit_cast<int64_t>(a) - one) * b + double(one)));
}
}

float ApplySensitivity(float value, float sensitivity)
{
    if (std::abs(sensitivity - 0.5f) < 1e-6f)
        return value;
    float share = std::abs(1 - 2 * sensitivity);
    if (sensitivity < 0.5f)
        return (1 - share) * value + share * value * value * value;
    float size = std::abs(value);
    float bent = size * (1 - share) + share * float(PowerA(size, 0.3333333432674408));
    return value < 0 ? -bent : bent;
}

float ClampAngle(float value, float min, float max)
{
    if (AngleDifference(value, min) > 0)
        return min;
    return AngleDifference(value, max) < 0 ? max : value;
}

std::string GetGameObjectPath(const SceneObject& object)
{
    Ref<SceneObject> above = object.Parent();
    return (above ? GetGameObjectPath(*above) : "") + "/" + object.Name;
}

std::string MakeFirstLetterBigAndSmallAnother(const std::string& text)
{
    return Upper(Characters(text, 0, 1)) + Lower(Characters(text, 1));
}
}
