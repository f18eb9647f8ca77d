/*
 * Packs a float into 16 bits and back by moving its sign, exponent and upper mantissa bits.
 */
#include "game/multiplayer/connection/HalfFloat.h"

#include <bit>

namespace KV
{
namespace
{
constexpr int halfMantissaBits = 10;
constexpr int halfBias = 15;
constexpr uint16_t halfSign = 0x8000;
constexpr uint16_t halfInfinity = 0x7C00;
constexpr uint16_t halfMantissa = 0x03FF;
constexpr float halfSmallestStep = 0x1p-24f;
}

uint16_t ToHalf(float value)
{
    constexpr int droppedBits = 23 - halfMantissaBits;
    uint16_t sign = std::signbit(value) ? halfSign : 0;
    float size = std::abs(value);
    // NaN fails every comparison below, so it has to be caught first.
    if (std::isnan(value))
        return sign | halfInfinity | halfMantissa;
    if (size >= 0x1p16f)
        return sign | halfInfinity;
    // The quotient stays below 1024 and fits into the 10 mantissa bits; zero also goes this way
    // and keeps its sign.
    if (size < 0x1p-14f)   // subnormal
        return sign | uint16_t(size / halfSmallestStep);
    // 1.5 has exponent 0, giving 15 << 10 = 0x3C00, and the mantissa 0x0200, together 0x3E00.
    auto exponent = uint16_t((std::ilogb(size) + halfBias) << halfMantissaBits);
    return sign | exponent | ((std::bit_cast<uint32_t>(size) >> droppedBits) & halfMantissa);
}

float FromHalf(uint16_t half)
{
    int exponent = (half & halfInfinity) >> halfMantissaBits;
    int mantissa = half & halfMantissa;
    float size = 0;
    // Normal values regain their implicit leading bit: 0x3E00 gives 1536 * 2^-10 = 1.5.
    if ((half & halfInfinity) == halfInfinity)
        size = mantissa == 0 ? INFINITY : NAN;
    else if (exponent == 0)
        size = float(mantissa) * halfSmallestStep;
    else
        size = std::ldexp(float(mantissa | 1 << halfMantissaBits), exponent - halfBias - halfMantissaBits);
    return half & halfSign ? -size : size;
}
}
