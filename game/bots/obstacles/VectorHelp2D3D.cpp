/*
 * Drops or restores one coordinate according to a shared setting of axes, so SetUseAxes changes
 * the result for all callers.
 */
#include "game/bots/obstacles/VectorHelp2D3D.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"

using namespace engine;

namespace Navigation::VectorHelp2D3D
{
namespace
{
struct Plane
{
    Vec3 axes{1, 0, 1};
};
Global<Plane> plane;
}

Vec3 UseAxes() { return plane->axes; }

void SetUseAxes(Vec3 axes)
{
    // Exactly two axes must be in use, because a 2D point has room for two coordinates.
    if ((axes.x > 0) + (axes.y > 0) + (axes.z > 0) != 2)
        return Log::Error("Некорректное количество используемых осей");
    plane->axes = axes;
}

Vec3 ToZero(Vec3 v) { return From2DTo3D(From3DTo2D(v)); }

Vec2 From3DTo2D(Vec3 v)
{
    Vec3 axes = UseAxes();
    // With axes (1, 1, 0), (1, 2, 3) becomes (1, 2).
    return {axes.x > 0 ? v.x : v.y, axes.z > 0 ? v.z : v.y};
}

Vec3 From2DTo3D(Vec2 p, float value)
{
    Vec3 axes = UseAxes();
    if (axes.y <= 0)
        return {p.x, value, p.y};
    return axes.x > 0 ? Vec3{p.x, p.y, value} : Vec3{value, p.x, p.y};
}
}
