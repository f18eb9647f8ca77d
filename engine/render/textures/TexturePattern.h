#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"

#include <vector>

namespace engine
{
class FieldList;

/// Patches: smooth noise that tiles. Tread: the print of a tyre, along v. Flames: a sprite sheet of a flame that loops.
/// Sky: a sky with clouds for a dome that is mapped from the top; its colours are zenith, horizon and cloud.
ENGINE_ENUM(PatternKind, Patches, Tread, Flames, Sky)

/// What a ".texture.json" describes. A pattern gives a number from 0 to 1, which picks from the colours.
struct TexturePattern
{
    PatternKind Kind = PatternKind::Patches;
    int Width = 64, Height = 64;
    Vec2 Cells{4, 4};   // patches, treads or frames, across and up
    std::vector<Colour> Colours{Colour::Black, Colour::White};
    int Seed = 1;

    void Fields(FieldList& fields);
    Colour At(Vec2 uv) const;
};
}
