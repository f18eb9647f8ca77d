#pragma once

#include "engine/base/maths/Math.h"

#include <string>
#include <vector>

namespace engine
{
class FieldList;

/// One simple body of a mesh, a group of them, or another mesh, as the file describes it. Metres and degrees.
struct MeshPart
{
    using Numbers = std::vector<float>;

    std::string Body;   // "box", "hull" …: a key of the file
    Numbers Size;
    std::vector<Numbers> Points;   // of bodies that are made from an outline
    std::vector<MeshPart> Parts;
    std::string File;

    Vec3 At, Turn;
    int Copies = 1;
    Vec3 CopyStep;
    float CopyTurn = 0;
    bool Mirrored = false;   // duplicated as a mirror image across x = 0
    bool Joined = false;   // a hull around its points and their mirror images
    bool Open = false;
    bool Loose = false;   // lost when the car is wrecked
    bool Fine = false;   // only for a near view

    std::vector<std::vector<std::string>> Colours;   // the inner lists go round the sides
    std::string Paint;
    float Glow = 0;
    float Vary = 0;   // random variation of the colours
    float Rough = 0;   // random displacement of the corners, in metres

    Vec2 Taper{1, 1};
    float Bevel = 0;
    float End = -1;   // radius at the other end; the same when negative
    float Radius = 0.1f;
    float Width = 1;
    int Sides = 0;
    float Uneven = 0;
    int Folds = 0;
    float FoldDepth = 0;

    float Cell = 4;
    std::vector<Numbers> Relief;   // wave length, height
    std::vector<Numbers> Flat;   // x, z, radius, height; of a road also the x, z and height of its other end
    float Bank = 0;   // width of an even slope around them; without it they pass into the relief as the grid allows
    float RimWidth = 0, RimHeight = 0;
    float Around = 0;   // makes only the land around such a ground, this many metres wide; the two meet without a gap

    void Fields(FieldList& fields);
};

/// A mesh file.
struct MeshDescription
{
    uint32_t Seed = 1;
    std::string Paint;
    float DustHeight = 0, DustShare = 0;   // sand lies up to this height, thickest at the ground
    std::vector<MeshPart> Parts;

    void Fields(FieldList& fields);
};
}
