#pragma once

#include <array>
#include <vector>

namespace engine
{
/// A feedback delay network that simulates a room's reverberation.
class Reverb
{
public:
    struct Sides
    {
        float Left, Right;
    };

    /// `seconds` is the decay time.
    Reverb(float seconds, float rate);
    Sides operator()(float sample);

private:
    static constexpr size_t wayCount = 8;

    struct Way   // one delay line
    {
        std::vector<float> Sound;
        size_t At = 0;
        float Loss = 1;
        float Soft = 0;
    };
    std::array<Way, wayCount> m_ways;
};
}
