#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine
{
/// A corner of a triangle. Shares are 0 to 255.
struct MeshVertex
{
    Vec3 Position;
    Vec3 Normal;
    uint8_t Red = 255, Green = 255, Blue = 255;
    uint8_t Paint = 0;   // how much of the colour the material's paint replaces
    uint8_t Glow = 0;   // how much of the colour shines by itself
    uint8_t Gloss = 0;   // painted sheet metal, glass, steel
    uint8_t Dust = 0;   // how much sand lies on it
    uint8_t Lines = noLines;   // on the ground: below it ripples of sand, above it cracks of salt

    static constexpr uint8_t noLines = 128;

    bool operator==(const MeshVertex&) const = default;
};

/// Triangles with flat normals, visible clockwise.
struct MeshData
{
    std::vector<MeshVertex> Vertices;
    std::vector<uint32_t> Indices;
    Bounds Box;
    Colour Paint = Colour::White;   // what painted parts show until a material says otherwise
    bool IsPainted = false;
    bool IsGround = false;

    size_t Triangles() const { return Indices.size() / 3; }
};

/// Adds another mesh, turned and placed. Its painted parts keep their paint for good.
void Append(MeshData& mesh, const MeshData& other, Vec3 place, Rotation turn = {}, float scale = 1);
}
