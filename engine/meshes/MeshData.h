#pragma once

#include "engine/base/maths/Math.h"

#include <array>
#include <cstdint>
#include <span>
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
    uint8_t Glow = 0;   // emissive share of the colour
    uint8_t Gloss = 0;   // specular strength
    uint8_t Dust = 0;   // how much sand lies on it
    uint8_t Lines = noLines;   // on the ground: below it ripples of sand, above it cracks of salt

    static constexpr uint8_t noLines = 128;

    bool operator==(const MeshVertex&) const = default;
};

/// A flat-shaded triangle mesh with clockwise front faces.
struct MeshData
{
    std::vector<MeshVertex> Vertices;
    std::vector<uint32_t> Indices;
    Bounds Box;
    Colour Paint = Colour::White;   // the default colour of painted parts; a material can override it
    bool IsPainted = false;
    bool IsGround = false;

    // Extra data for special shaders. Each list is empty, or has one entry for each vertex.
    std::array<std::vector<Vec4>, 4> Uv;   // texture coordinate sets; v runs from the bottom of a texture to its top
    std::vector<Vec4> Tangents;
    std::vector<Colour> Colours;   // not limited to 0..1; the surface's own colour stays in the vertices

    /// Where the second and each further sub-mesh begins in Indices. Each sub-mesh takes a material of its own.
    std::vector<uint32_t> SubMeshStarts;

    size_t Triangles() const { return Indices.size() / 3; }
    size_t SubMeshCount() const { return SubMeshStarts.size() + 1; }
    std::span<const uint32_t> SubMesh(size_t index) const;
    /// From Colours when the mesh has them, else the colour of the surface.
    Colour ColourAt(size_t vertex) const;

    void RecalculateBounds();
    void RecalculateNormals();
    /// The direction in which u of the first texture coordinate set grows.
    void RecalculateTangents();
};

/// Translation, rotation and scale: where a mesh is drawn without a scene object.
struct MeshPose
{
    Vec3 Position;
    Rotation Turn;
    Vec3 Scale = Vec3::One;

    Vec3 ToWorld(Vec3 point) const { return Position + Turn * (point * Scale); }
    Bounds ToWorld(const Bounds& box) const;
};

/// Appends one sub-mesh of another mesh, with its vertices and their first texture coordinates. The paint of painted
/// parts is baked in.
void Append(MeshData& mesh, const MeshData& other, size_t subMesh, const MeshPose& pose);
}
