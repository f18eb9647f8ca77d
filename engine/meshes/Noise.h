#pragma once

#include "engine/base/maths/Math.h"

#include <concepts>

namespace engine
{
/// Hash-based randomness: the same input gives the same result, in any order and on every machine.
constexpr uint32_t Scramble(uint32_t x)
{
    x ^= x >> 16;
    x *= 0x7feb352du;
    x ^= x >> 15;
    x *= 0x846ca68bu;
    return x ^ x >> 16;
}

constexpr uint32_t Mix(std::integral auto... numbers)
{
    uint32_t mixed = 0x9e3779b9u;
    ((mixed = Scramble(mixed + uint32_t(numbers)) * 0x9e3779b1u), ...);
    return Scramble(mixed);
}

/// Returns a hash of the numbers in [0, 1).
constexpr float Chance(std::integral auto... numbers) { return float(Mix(numbers...) >> 8) / (1 << 24); }

/// Smooth 2D noise with a wavelength of 1, in 0..1.
float Hills(Vec2 place, uint32_t seed);
/// Smooth 3D vector noise, each component in -1..1.
Vec3 Drift(Vec3 place, uint32_t seed);
}
