#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <cstdint>
#include <vector>

namespace engine
{
class Collider;
class Component;
class Simulation;

/// Tracks contacts and trigger overlaps, and raises their begin and end events. All changes of a step are collected
/// before the first event, so handlers may destroy, deactivate and move anything.
class TouchingPairs
{
public:
    void Tell(Simulation& simulation);
    /// Raises the end events of a collider's pairs now, before it is destroyed.
    void Forget(Collider& collider);

private:
    struct Pair
    {
        uint64_t ownSerial, otherSerial;
        Ref<Component> own;   // for contacts the body, if there is one; otherwise the collider
        Ref<Collider> other;

        Pair(Component& own, Collider& other);
        std::pair<uint64_t, uint64_t> Key() const { return {ownSerial, otherSerial}; }
    };
    using Pairs = std::vector<Pair>;   // sorted by key
    struct Point;

    void TellContacts(Simulation& simulation);
    void TellTriggers(Simulation& simulation);
    static void TellContactEnd(const Pair& pair);
    static std::vector<Point> FindPoints(Simulation& simulation);
    static Vec3 VelocityBefore(const Component& part);
    static Pairs Minus(const Pairs& pairs, const Pairs& others);
    static Pairs TakeOf(Collider& collider, Pairs& pairs);

    Pairs m_contacts;
    Pairs m_inTriggers;   // each from both sides
};
}
