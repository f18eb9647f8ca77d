#include "engine/program/Program.h"
#include "engine/render/Drawer.h"
#include "engine/render/Quality.h"

#include <iostream>

using namespace engine;

/// What a frame of a scene costs at each quality, in milliseconds. It needs a display, such as that of xvfb-run:
/// frame-cost scnb_flotsa_1
int main(int argc, char** argv)
{
    if (argc != 2)
    {
        std::cerr << "frame-cost SCENE\n";
        return 2;
    }
    Program program({"frame-cost", {}}, {"--scene", argv[1]});
    if (!Drawer::Current())
        return 1;
    for (int frame = 0; frame < 100; ++frame)
        program.Frame();

    for (int level = 0; level < int(Quality::Names().size()); ++level)
    {
        Quality::SetLevel(level);
        std::vector<double> costs;
        for (int frame = 0; frame < 60; ++frame)
        {
            program.Frame(0.001);
            auto start = std::chrono::steady_clock::now();
            Drawer::Current()->Draw();
            costs.push_back(
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        }
        std::ranges::sort(costs);
        std::cout << Quality::Names()[size_t(level)] << ": " << costs[costs.size() / 2] << " (best " << costs[0]
                  << ")\n";
    }
    return 0;
}
