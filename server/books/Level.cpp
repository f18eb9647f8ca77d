/*
 * Turns experience into a level that gains two whenever experience plus 500 doubles.
 */
#include "server/books/Level.h"

namespace server
{

int LevelOf(int experience)
{
    constexpr int highest = 34;
    double level = 2 * (std::log2((std::max(experience, 0) + 500) / 1000.0) + 1);
    return std::clamp(int(level), 1, highest);
}

}
