/*
 * Turns the contacts and overlaps of the last step into calls that tell components what began,
 * stayed or ended. Tell is meant to follow a step: it builds sorted lists of the current pairs,
 * compares them with those kept from the call before, and notifies from the differences. Each
 * touch is kept as two pairs, one from either side, so both are told. Forget takes a collider out
 * of the kept lists and reports the ends at once.
 */
#include "engine/physics/TouchingPairs.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/World.h"

namespace engine
{
struct TouchingPairs::Point
{
    Component* own;
    Collider* other;
    Collider* ownCollider;
    Vec3 place, normal;
    bool isPressed;   // close points that don't touch can keep a contact alive, but not start one

    // Points between the same receiver and collider share a key, however many manifolds they come
    // from.
    std::pair<uint64_t, uint64_t> Key() const { return {own->Serial(), other->Serial()}; }
};

namespace
{
constexpr auto byKey = [](const auto& pair) { return pair.Key(); };

template<class Call> void TellParts(SceneObject& object, Call call)
{
    object.ForEachPart([&](Component& part) {
        // Checked again for each part, because the call to an earlier one may have deactivated the
        // object.
        if (object.IsActiveInTree() && !part.IsDying())
            World::Guard("a contact failed", &part, [&] { call(part); });
    });
}

/// Notifies the components on the collider's object and on its body's.
template<class Call> void TellTrigger(const Ref<Component>& own, Call call)
{
    if (!own)
        return;
    TellParts(own->Here(), call);
    Ref<RigidBody> body = own->Here().GetAbove<RigidBody>();
    // If the body is on the collider's own object, its parts have been told already.
    if (body && &body->Here() != &own->Here())
        TellParts(body->Here(), call);
}

SceneObject& ObjectOf(const Collider& collider)
{
    Ref<RigidBody> body = collider.Body();
    return body ? body->Here() : collider.Here();
}

// The index selects a child of a compound shape. For a single shape it is ignored.
Collider& ColliderAt(const btCollisionObject& object, int index)
{
    const btCollisionShape* shape = object.getCollisionShape();
    if (shape->isCompound())
        shape = static_cast<const btCompoundShape*>(shape)->getChildShape(index);
    return Simulation::ColliderOf(*shape);
}

// With the body as receiver, several of its colliders touching the same thing make one contact.
Component& ReceiverOf(const btCollisionObject& object, Collider& collider)
{
    if (RigidBody* body = Simulation::BodyOf(object))
        return *body;
    return collider;
}
}

// The serials are copied, because `own` or `other` may have become null by the time the pair's end
// is told.
TouchingPairs::Pair::Pair(Component& own, Collider& other)
    : ownSerial(own.Serial()),
      otherSerial(other.Serial()),
      own(own),
      other(other)
{
}

void TouchingPairs::Tell(Simulation& simulation)
{
    TellContacts(simulation);
    TellTriggers(simulation);
}

std::vector<TouchingPairs::Point> TouchingPairs::FindPoints(Simulation& simulation)
{
    std::vector<Point> points;
    btCollisionDispatcher& contacts = simulation.Contacts();
    constexpr size_t usualPoints = 16;
    points.reserve(usualPoints);
    for (int i = 0; i < contacts.getNumManifolds(); ++i)
    {
        const btPersistentManifold& manifold = *contacts.getManifoldByIndexInternal(i);
        for (int k = 0; k < manifold.getNumContacts(); ++k)
        {
            const btManifoldPoint& point = manifold.getContactPoint(k);
            Collider& a = ColliderAt(*manifold.getBody0(), point.m_index0);
            Collider& b = ColliderAt(*manifold.getBody1(), point.m_index1);
            Vec3 normal = FromBullet(point.m_normalWorldOnB);
            // An impulse counts as well, since the solver may have pushed the objects apart again.
            bool isPressed = point.getDistance() <= 0 || point.getAppliedImpulse() > 0;
            Vec3 place = FromBullet(point.getPositionWorldOnB());
            // Bullet's normal points towards the first body, so negating it for the second makes
            // it point towards the receiver on both sides.
            points.push_back({&ReceiverOf(*manifold.getBody0(), a), &b, &a, place, normal, isPressed});
            points.push_back({&ReceiverOf(*manifold.getBody1(), b), &a, &b, place, -normal, isPressed});
        }
    }
    // The searches by key in TellContacts need this order.
    std::ranges::stable_sort(points, {}, byKey);
    return points;
}

void TouchingPairs::TellContacts(Simulation& simulation)
{
    std::vector<Point> points = FindPoints(simulation);
    Pairs now;
    // Equal keys are adjacent, so comparing with the last pair is enough to avoid duplicates, and
    // `now` comes out sorted as Minus needs it.
    for (const Point& point : points)
        if ((now.empty() || now.back().Key() != point.Key()) &&
            (point.isPressed || std::ranges::binary_search(m_contacts, point.Key(), {}, byKey)))
            now.emplace_back(*point.own, *point.other);
    Pairs began = Minus(now, m_contacts);
    Pairs ended = Minus(m_contacts, now);
    // Stored before anyone is told, so that a Forget during a call works on the current list.
    m_contacts = std::move(now);

    for (const Pair& pair : began)
    {
        std::vector<ContactPoint> touching;
        for (const Point& point : std::ranges::equal_range(points, pair.Key(), {}, byKey))
            touching.push_back({point.place, point.normal, *point.ownCollider});
        // The other side's velocity as seen by the receiver: if that moves at 10 and the other is
        // at rest, this is -10.
        Vec3 velocity = VelocityBefore(*pair.other) - VelocityBefore(*pair.own);
        Contact contact{ObjectOf(*pair.other), *pair.other, velocity, touching};
        TellParts(pair.own->Here(), [&](Component& part) { part.ContactBegan(contact); });
    }
    for (const Pair& pair : ended)
        TellContactEnd(pair);
}

Vec3 TouchingPairs::VelocityBefore(const Component& part)
{
    Ref<RigidBody> body = part.Here().GetAbove<RigidBody>();
    return body ? body->m_velocityBefore : Vec3();
}

void TouchingPairs::TellContactEnd(const Pair& pair)
{
    if (!pair.own || !pair.other)
        return;
    Contact contact{ObjectOf(*pair.other), *pair.other, {}, {}};
    TellParts(pair.own->Here(), [&](Component& part) { part.ContactEnded(contact); });
}

void TouchingPairs::TellTriggers(Simulation& simulation)
{
    Pairs now;
    for (const Overlap& overlap : simulation.Overlaps())
    {
        now.emplace_back(*overlap.trigger, *overlap.solid);
        now.emplace_back(*overlap.solid, *overlap.trigger);
    }
    // TriggerResult can leave repeats that aren't adjacent. Sorting brings them together for
    // `unique` and meets the precondition of Minus.
    std::ranges::sort(now, {}, byKey);
    now.erase(std::ranges::unique(now, {}, byKey).begin(), now.end());
    Pairs entered = Minus(now, m_inTriggers);
    Pairs left = Minus(m_inTriggers, now);
    // A pair that has just entered is left out, so it gets TriggerStayed from the next step on.
    Pairs stayed = Minus(now, entered);
    m_inTriggers = std::move(now);

    for (const Pair& pair : entered)
        TellTrigger(pair.own, [&](Component& part) { part.TriggerEntered(*pair.other); });
    for (const Pair& pair : stayed)
        TellTrigger(pair.own, [&](Component& part) { part.TriggerStayed(*pair.other); });
    for (const Pair& pair : left)
        if (pair.other)
            TellTrigger(pair.own, [&](Component& part) { part.TriggerLeft(*pair.other); });
}

void TouchingPairs::Forget(Collider& collider)
{
    // The pairs are taken out before anyone is told, so the next Tell doesn't report their end
    // again.
    Pairs contacts = TakeOf(collider, m_contacts);
    Pairs triggers = TakeOf(collider, m_inTriggers);
    for (const Pair& pair : contacts)
        TellContactEnd(pair);
    for (const Pair& pair : triggers)
        TellTrigger(pair.own, [&](Component& part) { part.TriggerLeft(collider); });
}

// Both lists must be sorted by key, and the result is sorted too.
TouchingPairs::Pairs TouchingPairs::Minus(const Pairs& pairs, const Pairs& others)
{
    Pairs rest;
    std::ranges::set_difference(pairs, others, std::back_inserter(rest), {}, byKey, byKey);
    return rest;
}

/// Removes and returns the pairs in which the collider is the other side.
TouchingPairs::Pairs TouchingPairs::TakeOf(Collider& collider, Pairs& pairs)
{
    Pairs taken;
    std::ranges::copy_if(
        pairs, std::back_inserter(taken), [&](const Pair& pair) { return pair.otherSerial == collider.Serial(); });
    std::erase_if(pairs, [&](const Pair& pair) { return pair.otherSerial == collider.Serial(); });
    return taken;
}
}
