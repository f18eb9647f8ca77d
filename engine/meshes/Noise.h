#pragma once

#include "engine/base/Math.h"

#include <concepts>

namespace engine
{
/// Chance without a generator: the same numbers always give the same result, in any order and on every machine.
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

/// 0 up to, but without 1.
constexpr float Chance(std::integral auto... numbers) { return float(Mix(numbers...) >> 8) / (1 << 24); }

/// Smooth hills of one unit's length, 0 to 1.
float Hills(Vec2 place, uint32_t seed);
/// A smooth field in space, each value -1 to 1.
Vec3 Drift(Vec3 place, uint32_t seed);
}
