#include "engine/base/Format.h"
#include "engine/physics/Physics.h"
#include "tools/MapScenery.h"

#include <iostream>

using namespace engine;

/// ground-heights MAP < PLACES: how high the ground of a battle map lies, for whatever is put there. Each line of the
/// input is an x and a z, such as "-42 30"; it prints x, y and z as templates write them.
int main(int argc, char** argv)
{
    if (argc != 2)
    {
        std::cerr << "usage: ground-heights MAP < PLACES\n";
        return 2;
    }
    Program program({}, std::vector<std::string>{"--headless", "--scene", "scn_clear"});
    KV::Trials::OpenScenery(program, argv[1]);
    program.Frame();

    constexpr float sky = 100;
    bool isAllFound = true;
    for (float x, z; std::cin >> x >> z;)
    {
        Hit ground;
        const bool isFound = Physics::Ray({x, sky, z}, -Vec3::Up, 2 * sky, Layers::Mask({"Terrain"}), ground);
        std::cout << (isFound ? Format("[{0}, {1:0.##}, {2}]\n", x, ground.Point.y, z)
                              : Format("there is no ground at {0}, {1}\n", x, z));
        isAllFound &= isFound;
    }
    return isAllFound ? 0 : 1;
}
