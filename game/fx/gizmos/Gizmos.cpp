/*
 * Builds wire shapes out of single lines, each a billboard appended to the list given at
 * construction. The shapes all go through Line(), which applies Pose and Color at that moment, so
 * both have to be set before a shape is drawn.
 */
#include "game/fx/gizmos/Gizmos.h"

using namespace engine;

namespace KV
{
void Gizmos::Line(Vec3 from, Vec3 to)
{
    constexpr float width = 0.3f;
    m_sprites.push_back({.From = Pose.ToWorld(from),
        .To = Pose.ToWorld(to),
        .Size = width,
        .Tint = Color,
        .Look = BillboardLook::Spark});
}

void Gizmos::Box(const Bounds& box)
{
    // The bits of i choose the low or high side along x, y and z: corner 5, binary 101, has the
    // high x and z and the low y.
    auto corner = [&](int i) { return box.Min + box.Size() * Vec3{float(i & 1), float(i >> 1 & 1), float(i >> 2)}; };
    // An edge is drawn only from the end whose bit is clear, so each of the 12 appears once.
    for (int from = 0; from < 8; ++from)
        for (int axis : {1, 2, 4})
            if (!(from & axis))
                Line(corner(from), corner(from | axis));
}

void Gizmos::Sphere(Vec3 centre, float radius)
{
    constexpr int sides = 16;
    // Three circles at right angles, each made by turning a start vector about its axis in steps
    // of 360 / 16 = 22.5 degrees.
    for (auto [axis, start] :
        {std::pair(Vec3::Right, Vec3::Up), std::pair(Vec3::Up, Vec3::Forward), std::pair(Vec3::Forward, Vec3::Right)})
        for (int side = 0; side < sides; ++side)
            Line(centre + Rotation::About(axis, 360.f * float(side) / sides) * start * radius,
                centre + Rotation::About(axis, 360.f * float(side + 1) / sides) * start * radius);
}

void Gizmos::Wireframe(const MeshData& mesh)
{
    // Indices left over after the last whole triangle are skipped.
    for (size_t first = 0; first + 2 < mesh.Indices.size(); first += 3)
        for (size_t side = 0; side < 3; ++side)
            Line(mesh.Vertices[mesh.Indices[first + side]].Position,
                mesh.Vertices[mesh.Indices[first + (side + 1) % 3]].Position);
}

void Gizmos::Arrow(float length)
{
    // The tail at zero gives the shaft; the other two, at 0.7 of the length, give the barbs.
    for (Vec3 tail : {Vec3::Zero, Vec3{-0.2f, 0, 0.7f}, Vec3{0.2f, 0, 0.7f}})
        Line(tail * length, Vec3::Forward * length);
}
}
