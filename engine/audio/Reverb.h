#pragma once

#include <array>
#include <vector>

namespace engine
{
/// The sound that comes back from the walls of a room.
class Reverb
{
public:
    struct Sides
    {
        float Left, Right;
    };

    /// `seconds` until it has faded away.
    Reverb(float seconds, float rate);
    Sides operator()(float sample);

private:
    static constexpr size_t wayCount = 8;

    struct Way   // from wall to wall
    {
        std::vector<float> Sound;
        size_t At = 0;
        float Loss = 1;
        float Soft = 0;
    };
    std::array<Way, wayCount> m_ways;
};
}
