#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
/// A generator of random numbers. The same seed gives the same numbers on every machine, so the order of draws is part
/// of an algorithm that uses it.
class Random
{
public:
    Random();   // seeded randomly
    explicit Random(uint64_t seed) : m_state(seed) {}
    void Seed(uint64_t seed) { m_state = seed; }

    /// The generator that the engine shares.
    static Random& Global();

    float Range(float a, float b);   // both ends included
    int Range(int a, int b);   // b is excluded; a when the range is empty
    double Unit();   // in [0, 1)
    uint64_t Bits();
    Vec3 InSphere();   // uniform, radius 1
    Vec2 InDisc();

private:
    uint64_t m_state;
};
}
