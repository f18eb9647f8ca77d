#pragma once

#include "engine/render/Billboard.h"

namespace engine
{
/// Lines in the scene for developers; in other builds nothing is drawn.
namespace DebugDraw
{
void Line(Vec3 from, Vec3 to, Colour colour = Colour::Green, double seconds = 0);   // 0: for one frame
void Box(const Bounds& box, Colour colour = Colour::Green, double seconds = 0);
void Sphere(Vec3 middle, float radius, Colour colour = Colour::Green, double seconds = 0);

void AddSprites(BillboardList& sprites);
}
}
