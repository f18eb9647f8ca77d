/*
 * Draws numbers and points from one 64-bit state that each Bits call advances by a fixed step.
 * InSphere and InDisc retry until a point fits, so the number of draws they take varies.
 */
#include "engine/base/maths/Random.h"

#include "engine/base/Global.h"

#include <random>

namespace engine
{
Random::Random()
{
    std::random_device device;
    m_state = uint64_t(device()) << 32 | device();
}

Random& Random::Global()
{
    static engine::Global<Random> random;
    return *random;
}

/// SplitMix64.
uint64_t Random::Bits()
{
    uint64_t z = m_state += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return z ^ (z >> 31);
}

double Random::Unit() { return double(Bits() >> 11) * 0x1p-53; }

float Random::Range(float a, float b)
{
    // The shift leaves 30 bits, at most 2^30 - 1, so share runs from 0 to exactly 1, both
    // included.
    constexpr int64_t steps = (int64_t(1) << 30) - 1;
    double share = double(Bits() >> 34) / double(steps);
    return float(a + (double(b) - a) * share);
}

int Random::Range(int a, int b)
{
    if (b <= a)
        return a;
    // Taken in 64 bits, since b - a can overflow int. From 10 to 16 the span is 6, and upper bits
    // of 0x80000000 give 3, so 13.
    uint64_t span = uint64_t(int64_t(b) - a);
    return int(a + int64_t((Bits() >> 32) * span >> 32));
}

Vec3 Random::InSphere()
{
    while (true)
    {
        float x = Range(-1.f, 1.f);
        float y = Range(-1.f, 1.f);
        float z = Range(-1.f, 1.f);
        if (Vec3 point{x, y, z}; SqrLength(point) <= 1)
            return point;
    }
}

Vec2 Random::InDisc()
{
    while (true)
    {
        float x = Range(-1.f, 1.f);
        float y = Range(-1.f, 1.f);
        if (Vec2 point{x, y}; SqrLength(point) <= 1)
            return point;
    }
}
}
