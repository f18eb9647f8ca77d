/*
 * Gives the UI random numbers, rounding, positions of items in a row, ray hits under a screen
 * point and the opposites of view and animation events. The random methods share one generator,
 * created at the first draw, so each call moves the sequence on for the others. Screen queries go
 * through the main camera and yield an empty hit when there is none.
 */
#include "game/interfaces/ui/KELTools.h"

#include "engine/base/maths/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"

using namespace engine;

namespace KV
{
namespace
{
Global<std::optional<Random>> generator;

Random& Generator()
{
    // Created on first use and seeded with the UTC time in milliseconds, so sequences differ from
    // run to run.
    if (!*generator)
        *generator = Random(Time().UtcNow().nanoseconds / 1000000);
    return **generator;
}

Hit Seen(Vec2 screenPoint, LayerMask mask)
{
    Hit hit;
    // Without a main camera the hit stays empty, and callers must check What before using it.
    if (Ref<Camera> camera = Camera::Main())
    {
        Ray ray = camera->RayThrough(screenPoint);
        Physics::Ray(ray.Origin, ray.Direction, std::numeric_limits<float>::infinity(), mask, hit);
    }
    return hit;
}

// Looks the event up on both sides of the pairs, so one entry serves both directions. An event
// found in no pair comes back unchanged.
template<class E> E Inverse(E event, std::initializer_list<std::pair<E, E>> pairs)
{
    for (auto [one, other] : pairs)
        if (event == one || event == other)
            return event == one ? other : one;
    return event;
}
}

// Random values. The magnitude is drawn before the sign; a seed reproduces only in that order.

int KELTools::GetRandom(int count, bool bothSignes)
{
    int drawn = Generator().Range(0, count);
    // A drawn 0 stays 0 whatever the sign, so with both signs 0 is no likelier than without, while
    // the other magnitudes are split in two.
    return bothSignes ? GetNegative_50x50(drawn) : drawn;
}

// The type of the second argument picks the overload: GetRandom(5, true) draws with a sign, while
// GetRandom(5, 8) adds a draw for a count of 3 to 5.
int KELTools::GetRandom(int from, int to) { return from + GetRandom(to - from); }

float KELTools::GetRandomF(float value, bool bothSignes)
{
    float drawn = float(Generator().Unit() * value);
    // The coin is tossed only if both signs are wanted; tossing it regardless would use up a draw
    // and shift the values that follow.
    return bothSignes && _50x50() ? -drawn : drawn;
}

bool KELTools::_50x50() { return GetRandom(2) == 0; }

int KELTools::GetNegative_50x50(int value) { return _50x50() ? -value : value; }

std::vector<Ref<KELParams>> KELTools::GetKELParamsList(const ValueList& source)
{
    std::vector<Ref<KELParams>> bags;
    // Each value gets a bag of its own, in the order of the source, so the result is as long as
    // the list.
    for (const Value& value : source)
        bags.push_back(KELParams::New({value}));
    return bags;
}

// Numbers

Vec2 KELTools::Round(Vec2 v) { return {float(Rounded(v.x)), float(Rounded(v.y))}; }

Vec3 KELTools::Round(Vec3 v) { return {float(Rounded(v.x)), float(Rounded(v.y)), float(Rounded(v.z))}; }

Vec2 KELTools::Clamp(Vec2 v)
{
    KELDebug::Log(KELDebug::Source::Temp, "Clamp {0} {1}", v.x, Cut(v.x));
    return {float(Cut(v.x)), float(Cut(v.y))};
}

Vec3 KELTools::Clamp(Vec3 v) { return {float(Cut(v.x)), float(Cut(v.y)), float(Cut(v.z))}; }

// Counts how often the value can be divided by 10 while above 10: 250 becomes 25, then 2.5, which
// gives 2. Values up to 10, negative ones included, give 0.
int KELTools::Value10Degree(float value)
{
    int degree = 0;
    for (; value > 10; value /= 10)
        ++degree;
    return degree;
}

float KELTools::GetCenteredItemsPosition(int itemsCount, int itemIndex, float itemSize, float itemSpacing)
{
    // Offsets are measured from the middle of the row. Three items of size 100 with spacing 20 lie
    // at -120, 0 and 120, and two lie at -60 and 60; the division by 2.f keeps that half step.
    return (itemSize + itemSpacing) * (itemIndex - (itemsCount - 1) / 2.f);
}

float KELTools::GetCenteredItemsPosition(
    int itemsCount, int itemIndex, float itemSize, float itemSpacing, float startPos)
{
    // Here startPos is the place of item 0 and the count plays no part: from 10, with the same
    // sizes, item 2 lies at 250.
    return startPos + itemIndex * (itemSize + itemSpacing);
}

// Scene queries

Ref<SceneObject> KELTools::FindDeepChild(SceneObject& parent, const std::string& name)
{
    return FindRecursively(parent, name);
}

Hit KELTools::RayCastHit(Vec2 screenPoint, bool ignore)
{
    // With ignore set, only the layers of the default query can be hit; without it, all layers
    // can.
    return Seen(screenPoint, ignore ? Layers::DefaultQuery() : Layers::All);
}

bool KELTools::RayCastHit(Vec2 screenPoint, SceneObject& object)
{
    Hit hit = Seen(screenPoint, Layers::DefaultQuery());
    // Only a hit on the object itself counts, not one on a child. The check of What comes first
    // because a miss leaves nothing to ask for its object.
    return hit.What && &hit.What.As<Component>()->Here() == &object;
}

KELViewEvent KELTools::GetInverseViewEvent(KELViewEvent event)
{
    using enum KELViewEvent;
    return Inverse(event, {{Open, Close}, {Select, Deselect}, {Enable, Disable}, {MouseIn, MouseOut}});
}

KELAnimationEvent KELTools::GetInverseAnimationEvent(KELAnimationEvent event)
{
    using enum KELAnimationEvent;
    return Inverse(event, {{Open, Close}, {Select, Deselect}, {Enable, Disable}, {MouseIn, MouseOut}});
}
}
