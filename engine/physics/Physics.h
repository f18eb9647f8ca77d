#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/resources/Layers.h"

#include <span>
#include <vector>

namespace engine
{
class Collider;

/// The result of a query. `What` is null when nothing was hit.
struct Hit
{
    Vec3 Point;
    Vec3 Normal;
    float Distance = 0;
    Ref<Collider> What;
};

enum class Triggers
{
    Ignore,
    Hit,
};

/// Ray casts and overlap queries against the scene's current state. The mask tests each collider's own layer.
namespace Physics
{
/// A ray hits neither the collider that it starts in nor the back of a triangle.
bool Ray(Vec3 origin, Vec3 direction, float length, LayerMask mask, Hit& nearest, Triggers triggers = Triggers::Hit);
/// Nearest first; a full buffer keeps the nearest. Returns how many.
int RayAll(
    Vec3 origin, Vec3 direction, float length, LayerMask mask, std::span<Hit> hits, Triggers triggers = Triggers::Hit);
/// Reports each collider once, where the sphere first touches it; `Distance` is how far its centre has travelled. A
/// collider that it overlaps at the start is hit at distance 0.
int SweepSphere(Vec3 origin, float radius, Vec3 direction, float length, LayerMask mask, std::vector<Hit>& hits,
    Triggers triggers = Triggers::Hit);
int FindInSphere(
    Vec3 centre, float radius, LayerMask mask, std::span<Ref<Collider>> found, Triggers triggers = Triggers::Hit);
}
}
