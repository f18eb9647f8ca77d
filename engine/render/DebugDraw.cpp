/*
 * Queues line sprites with an expiry time and passes them on to a sprite list. Box and Sphere
 * reduce their shapes to calls of Line, which alone checks whether to queue at all. AddSprites
 * empties the queue as lines expire.
 */
#include "engine/render/DebugDraw.h"

#include "engine/base/App.h"
#include "engine/render/Drawer.h"
#include "engine/scene/World.h"

namespace engine::DebugDraw
{
namespace
{
struct Kept
{
    Billboard line;
    double until;
};
Global<std::vector<Kept>> lines;

constexpr float thickness = 0.35f;   // metres; the edges of a line are soft
}

void Line(Vec3 from, Vec3 to, Colour colour, double seconds)
{
    if (!App::IsDevelopment() || !Drawer::Current())
        return;
    Billboard line{.From = from, .To = to, .Size = thickness, .Tint = colour, .Look = BillboardLook::Spark};
    lines->push_back({line, Time().Time() + seconds});
}

void Box(const Bounds& box, Colour colour, double seconds)
{
    auto corner = [&](int i) {
        return Vec3{i & 1 ? box.Max.x : box.Min.x, i & 2 ? box.Max.y : box.Min.y, i & 4 ? box.Max.z : box.Min.z};
    };
    // Each bit of a corner's number stands for one axis. Joining a corner only to those with one
    // more bit gives each of the 12 edges once: 0 goes to 1, 2 and 4, but 1 only to 3 and 5.
    for (int from = 0; from < 8; ++from)
        for (int axis : {1, 2, 4})
            if (!(from & axis))
                Line(corner(from), corner(from | axis), colour, seconds);
}

void Sphere(Vec3 middle, float radius, Colour colour, double seconds)
{
    constexpr int sides = 16;
    for (Vec3 axis : {Vec3::Right, Vec3::Up, Vec3::Forward})
        for (int side = 0; side < sides; ++side)
        {
            // The start must be perpendicular to the axis, or turning it would not trace a circle.
            Vec3 start = axis == Vec3::Up ? Vec3::Right : Vec3::Up;
            auto at = [&](int i) { return middle + Rotation::About(axis, 360.f * float(i) / sides) * start * radius; };
            Line(at(side), at(side + 1), colour, seconds);
        }
}

void AddSprites(BillboardList& sprites)
{
    double now = Time().Time();
    for (const Kept& kept : *lines)
        sprites.push_back(kept.line);
    // Erasing comes after copying, so that a line queued for 0 seconds is still drawn once.
    std::erase_if(*lines, [&](const Kept& kept) { return kept.until <= now; });
}
}
