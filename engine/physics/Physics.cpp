/*
 * Answers ray, sphere and overlap queries in two stages: the simulation lists candidates for the
 * region and the filter, then an exact test decides on each one. The queries reach the simulation
 * through Current(), which refreshes the world first so that objects moved since the last step
 * count where they are now. Way prepares the input for the casts, and HitOf turns a cast's
 * fraction of the way back into a distance.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/Simulation.h"

namespace engine::Physics
{
namespace
{
constexpr float farthest = 10000;   // the length of an unbounded query

struct Way
{
    // An infinite length becomes 10000 and a negative one 0, which IsEmpty then reports.
    Way(Vec3 origin, Vec3 direction, float length)
        : direction(Normalised(direction)),
          length(Limit(length, 0.f, farthest)),
          from(ToBullet(origin)),
          to(ToBullet(origin + this->direction * this->length))
    {
    }
    bool IsEmpty() const { return direction == Vec3::Zero || length == 0; }

    // Declared before `to`, because members are initialised in this order and `to` is computed
    // from both.
    Vec3 direction;
    float length;
    btVector3 from, to;
};

Simulation& Current()
{
    PhysicsWorld& world = PhysicsWorld::Current();
    world.Refresh();
    return world.TheSimulation();
}

Hit HitOf(const Simulation::Candidate& candidate, const Simulation::Cast& cast, const Way& way)
{
    return {FromBullet(cast.point), FromBullet(cast.normal), cast.fraction * way.length, *candidate.collider};
}
}

bool Ray(Vec3 origin, Vec3 direction, float length, LayerMask mask, Hit& nearest, Triggers triggers)
{
    // Cleared before the early return, so a caller never sees the result of an earlier query.
    nearest = {};
    Way way(origin, direction, length);
    if (way.IsEmpty())
        return false;
    // Shared by all candidates: the last success is taken as the nearest hit, which depends on
    // CastRay accepting only what is nearer than the hit already in `cast`.
    Simulation::Cast cast;
    for (const Simulation::Candidate& candidate : Current().OnWay(way.from, way.to, 0, {mask, triggers}))
        if (Simulation::CastRay(candidate, way.from, way.to, cast))
            nearest = HitOf(candidate, cast, way);
    return bool(nearest.What);
}

int RayAll(Vec3 origin, Vec3 direction, float length, LayerMask mask, std::span<Hit> hits, Triggers triggers)
{
    Way way(origin, direction, length);
    size_t count = 0;
    if (way.IsEmpty())
        return 0;
    for (const Simulation::Candidate& candidate : Current().OnWay(way.from, way.to, 0, {mask, triggers}))
    {
        // A new cast for each candidate, so that hits behind others count too.
        Simulation::Cast cast;
        if (!Simulation::CastRay(candidate, way.from, way.to, cast))
            continue;
        Hit hit = HitOf(candidate, cast, way);
        // Finds where the hit belongs in the sorted part. In a full buffer, a hit no nearer than
        // the last one gets the place past the end and is dropped, as is every hit when the buffer
        // has no room at all.
        size_t place = std::ranges::upper_bound(hits.first(count), hit.Distance, {}, &Hit::Distance) - hits.begin();
        if (place == hits.size())
            continue;
        count = std::min(count + 1, hits.size());
        // With distances 1, 4 and 6 in a buffer of three, a hit at 2 moves the 4 to the end and
        // pushes out the 6.
        std::shift_right(hits.begin() + place, hits.begin() + count, 1);
        hits[place] = std::move(hit);
    }
    return int(count);
}

int SweepSphere(
    Vec3 origin, float radius, Vec3 direction, float length, LayerMask mask, std::vector<Hit>& hits, Triggers triggers)
{
    hits.clear();
    Way way(origin, direction, length);
    // Only the direction is checked, not IsEmpty, since a sweep of length 0 still reports what the
    // sphere overlaps.
    if (way.direction == Vec3::Zero)
        return 0;
    for (const Simulation::Candidate& candidate : Current().OnWay(way.from, way.to, radius, {mask, triggers}))
    {
        Simulation::Cast cast;
        btVector3 closest;
        // An overlap at the start has no moment of impact, so the origin and the reversed
        // direction serve as point and normal.
        if (Simulation::FindClosestPoint(candidate, way.from, radius, closest))
            hits.push_back({origin, -way.direction, 0, *candidate.collider});
        else if (way.length > 0 && Simulation::CastSphere(candidate, way.from, way.to, radius, cast))
            hits.push_back(HitOf(candidate, cast, way));
    }
    std::ranges::stable_sort(hits, {}, &Hit::Distance);
    return int(hits.size());
}

int FindInSphere(Vec3 centre, float radius, LayerMask mask, std::span<Ref<Collider>> found, Triggers triggers)
{
    size_t count = 0;
    btVector3 place = ToBullet(centre);
    btVector3 around(radius, radius, radius);
    for (const Simulation::Candidate& candidate : Current().Near(place - around, place + around, {mask, triggers}))
    {
        btVector3 closest;
        // A candidate may touch only a corner of the box around the sphere, hence the exact test.
        // Once the buffer is full the others are left out, whatever their distance.
        if (count < found.size() && Simulation::FindClosestPoint(candidate, place, radius, closest))
            found[count++] = *candidate.collider;
    }
    return int(count);
}
}
