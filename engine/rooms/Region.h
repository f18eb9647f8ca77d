#pragma once

#include <string>

namespace engine
{
/// A place where the room service runs.
struct Region
{
    std::string code;
    int ping = 0;   // milliseconds, 999 without an answer, 0 before the first measurement
};
}
