/*
 * Supplies a fixed set of factors, built at the first call and shared by all instances.
 */
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"

namespace KV::NET::Master
{
const std::vector<MasterChooseFactor>& MasterChooseFactorsTest::GetFactors()
{
    static const std::vector<MasterChooseFactor> factors{
        {"gram", {{0, 0}, {256, 10}, {512, 20}, {1024, 30}, {2048, 40}}, TypeFactor::Range},   // MB, as the next
        {"ram", {{0, 0}, {1024, 10}, {2048, 20}, {4096, 30}, {8192, 40}}, TypeFactor::Range},
        {"ping", {{0, 30}, {100, 20}, {150, 10}, {200, 0}, {320, -200}}, TypeFactor::Range},
        {"deviceType", {{3, 40}}, TypeFactor::SingleValue},   // a desktop machine
    };
    return factors;
}
}
