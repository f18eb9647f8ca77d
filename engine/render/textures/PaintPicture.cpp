#include "engine/render/textures/PaintPicture.h"

#include "engine/base/maths/Math.h"
#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
constexpr int paintCells = 11;   // a patch is a cell, or several with the same tone
constexpr uint8_t tones[] = {0, 0, 0, 140, 140, 255};

struct Seed
{
    Vec2 place;   // in paintCells
    uint8_t tone;
};

Seed SeedIn(int column, int row)
{
    int x = (column + paintCells) % paintCells;
    int y = (row + paintCells) % paintCells;
    // Neighbours in a row often share their tone, so that patches are longer than high.
    int tone = int(Chance(x / 2, y, 3) * float(std::size(tones)));
    return {{float(column) + Chance(x, y, 1), float(row) + Chance(x, y, 2)}, tones[tone]};
}
}

PaintPicture::PaintPicture() : Patches(size_t(Side) * Side)
{
    for (int row = 0; row < Side; ++row)
        for (int column = 0; column < Side; ++column)
        {
            Vec2 place = Vec2{float(column) + 0.5f, float(row) + 0.5f} * (float(paintCells) / Side);
            float nearest = 100;
            for (int y = int(place.y) - 1; y <= int(place.y) + 1; ++y)
                for (int x = int(place.x) - 1; x <= int(place.x) + 1; ++x)
                {
                    Seed seed = SeedIn(x, y);
                    if (float far = Distance(seed.place, place); far < nearest)
                    {
                        nearest = far;
                        Patches[size_t(row) * Side + size_t(column)] = seed.tone;
                    }
                }
        }
}
}
