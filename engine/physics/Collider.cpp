/*
 * Registers a collider's Bullet shape with the simulation, either as a child of its body's
 * compound shape or, for triggers and colliders without a live body, in a collision object of its
 * own. Enter chooses between the two and records the layer, scales and move count it was made for.
 * FollowObject compares these later and moves the collider, or calls Leave and Enter when the
 * registration no longer fits. Queries settle the collider first, so that they see its object's
 * current pose.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Simulation.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>

namespace engine
{
namespace
{
/// Ignores differences below a millimetre. They come from rounding and would cause needless broadphase updates.
bool IsSamePlace(const btTransform& a, const btTransform& b)
{
    constexpr float millimetre = 0.001f;
    if (a.getOrigin().distance2(b.getOrigin()) > millimetre * millimetre)
        return false;
    // The rows are unit vectors, so a difference of 0.001 shifts a point one metre from the centre
    // by about a millimetre.
    for (int axis = 0; axis < 3; ++axis)
        if (a.getBasis()[axis].distance2(b.getBasis()[axis]) > millimetre * millimetre)
            return false;
    return true;
}
}

// Defined here, where the Bullet types that the unique_ptr members delete are complete.
Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("center", m_centre)("isTrigger", m_isTrigger)("surface", Surface);
}

void Collider::SetCentre(Vec3 centre)
{
    m_centre = centre;
    ShapeChanged();
}

void Collider::SetTrigger(bool isTrigger)
{
    if (isTrigger == m_isTrigger)
        return;
    m_isTrigger = isTrigger;
    ShapeChanged();
}

void Collider::ShapeChanged()
{
    // Bullet keeps a plain pointer to the shape, so it has to be taken out before the shape is
    // freed.
    if (IsLive())
        Leave();
    m_shape.reset();
    if (IsLive())
        Enter();
}

/// Returns the Bullet shape. It is created on demand, and again when the object's scale has changed.
btCollisionShape& Collider::Shape() const
{
    Vec3 scale = Here().WorldScale();
    // Enter sets m_body before it asks for the shape, so a solid collider that joins a body gets a
    // convex one at once.
    bool isConvex = m_isTrigger || m_body;
    if (!m_shape || scale != m_scale || isConvex != m_isConvex)
    {
        m_scale = scale;
        m_isConvex = isConvex;
        // Only the sizes count: an object mirrored with scale (-2, 1, 1) gets the shape for (2, 1,
        // 1).
        m_shape = MakeShape({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}, isConvex);
        m_shape->setUserPointer(const_cast<Collider*>(this));
    }
    return *m_shape;
}

btTransform Collider::Place() const { return ToBullet(Here().ToWorld(m_centre), Here().Turn()); }

Ref<RigidBody> Collider::Body() const { return Here().GetAbove<RigidBody>(); }

RigidBody* Collider::FindBody() const
{
    // A body that isn't live is passed over, and the collider joins the next live one above it.
    for (Ref<SceneObject> object = Here(); object; object = object->Parent())
        if (Ref<RigidBody> body = object->Get<RigidBody>(); body && body->IsLive())
            return &*body;
    return nullptr;
}

/// Moves a live collider to its object's current pose before a query.
void Collider::Settle() const
{
    // This has to come before Shape() in a query: a changed scale then leads to a new registration
    // instead of freeing a shape that Bullet still holds.
    if (IsLive())
        const_cast<Collider*>(this)->FollowObject();
}

Bounds Collider::WorldBounds() const
{
    Settle();
    btVector3 low, high;
    Shape().getAabb(Place(), low, high);
    return {FromBullet(low), FromBullet(high)};
}

Vec3 Collider::ClosestPoint(Vec3 point) const
{
    Settle();
    constexpr float farthest = 1e5f;
    Simulation::Candidate self{const_cast<Collider*>(this), &Shape(), Place()};
    btVector3 closest = ToBullet(point);
    float reach = self.shape->isConcave() ? 1 : farthest;   // the search among triangles widens step by step
    // For triangles the reach grows from 1 to 4, 16 and so on, so a near surface is found without
    // searching the whole mesh. It ends with the first reach beyond `farthest`, 262144. A convex
    // shape gets a single search.
    while (!Simulation::FindClosestPoint(self, ToBullet(point), reach, closest) && reach < farthest)
        reach *= 4;
    return FromBullet(closest);
}

void Collider::AddTriangles(std::vector<Vec3>& corners) const
{
    struct Collect final : btTriangleCallback
    {
        const btTransform place;
        std::vector<Vec3>& corners;

        Collect(const btTransform& place, std::vector<Vec3>& corners) : place(place), corners(corners) {}
        void processTriangle(btVector3* triangle, int, int) override
        {
            for (int i = 0; i < 3; ++i)
                corners.push_back(FromBullet(place * triangle[i]));
        }
    };
    Settle();
    const btCollisionShape& shape = Shape();
    Collect collect(Place(), corners);
    btVector3 everywhere(1e9f, 1e9f, 1e9f);
    if (shape.isConcave())
        return static_cast<const btConcaveShape&>(shape).processAllTriangles(&collect, -everywhere, everywhere);
    // A convex shape has no triangles to list, so a hull around points sampled on its surface
    // takes its place.
    btShapeHull hull(static_cast<const btConvexShape*>(&shape));
    hull.buildHull(0);
    for (int i = 0; i < hull.numIndices(); i += 3)
    {
        const unsigned* indices = hull.getIndexPointer() + i;
        btVector3 triangle[] = {hull.getVertexPointer()[indices[0]], hull.getVertexPointer()[indices[1]],
            hull.getVertexPointer()[indices[2]]};
        collect.processTriangle(triangle, 0, 0);
    }
}

// Registration with the simulation

void Collider::StepActivate()
{
    Enter();
    PhysicsWorld::Current().Add(*this);
}

void Collider::StepDeactivate()
{
    PhysicsWorld::Current().Remove(*this);
    Leave();
}

void Collider::StepDestroy() { PhysicsWorld::Current().Forget(*this); }

void Collider::Enter()
{
    m_body = FindBody();
    if (m_body)
    {
        // The body has to be at its object's pose first, since PlaceInBody measures from the
        // body's Bullet transform.
        m_body->FollowObject();
        m_body->m_colliders.push_back(this);
        m_bodyScale = m_body->Here().WorldScale();
    }
    m_layer = Here().Layer;
    // MoveCount depends on m_body, so it is read after the body has been found.
    m_moves = MoveCount();
    btCollisionShape& shape = Shape();
    if (m_body && !m_isTrigger)
    {
        m_body->m_shape->addChildShape(PlaceInBody(), &shape);
        m_body->ShapeChanged();
        return;
    }
    // A trigger needs its own object even with a body, because the flag that turns off contact
    // response applies to a whole collision object and not to one child of a compound shape.
    m_object = std::make_unique<btCollisionObject>();
    m_object->setCollisionShape(&shape);
    m_object->setWorldTransform(Place());
    m_object->setUserPointer(m_body);
    if (m_isTrigger)
        m_object->setCollisionFlags(m_object->getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    PhysicsWorld::Current().TheSimulation().Add(*m_object);
}

void Collider::Leave()
{
    // m_object tells which registration Enter chose. With neither an object nor a body, as after
    // an earlier Leave, nothing happens.
    if (m_object)
        PhysicsWorld::Current().TheSimulation().Remove(*m_object);
    else if (m_body)
    {
        m_body->m_shape->removeChildShape(m_shape.get());
        m_body->ShapeChanged();
    }
    m_object.reset();
    if (m_body)
        std::erase(m_body->m_colliders, this);
    m_body = nullptr;
}

btTransform Collider::PlaceInBody() const { return m_body->m_body->getWorldTransform().inverseTimes(Place()); }

/// A collider in a body's compound shape moves with the body, so only moves relative to the body count.
std::optional<uint64_t> Collider::MoveCount() const
{
    if (m_body && !m_isTrigger)
        return Here().MoveCountBelow(m_body->Here());
    return Here().MoveCount();
}

void Collider::FollowObject()
{
    if (!m_object && !m_body)
        return;   // its body was just disabled, and this collider is next
    const std::optional<uint64_t> moves = MoveCount();
    // The body's scale is compared separately, since it changes this collider's size and offset
    // even when nothing below the body has moved.
    if (moves == m_moves && Here().Layer == m_layer && (!m_body || m_body->Here().WorldScale() == m_bodyScale))
        return;
    if (m_body)
    {
        m_body->FollowObject();
        m_bodyScale = m_body->Here().WorldScale();
    }
    // With a body, the place is new once the object is no longer below it; without one, as soon as
    // a live body is found above.
    bool hasNewPlace = m_body ? !Here().IsBelow(m_body->Here()) : FindBody() != nullptr;
    if (hasNewPlace || Here().Layer != m_layer || Here().WorldScale() != m_scale)
    {
        Leave();
        Enter();
        return;
    }
    m_moves = moves;
    if (m_object)
    {
        Simulation& simulation = PhysicsWorld::Current().TheSimulation();
        // Wakes the surroundings twice: bodies that rested on the collider at its old place may
        // have to fall, and those at the new place may have to give way.
        simulation.WakeAround(*m_object);
        m_object->setWorldTransform(Place());
        simulation.updateSingleAabb(m_object.get());
        simulation.WakeAround(*m_object);
        return;
    }
    FollowInBody();
}

void Collider::FollowInBody()
{
    btCompoundShape& whole = *m_body->m_shape;
    int self = 0;
    // The search has no end check: it relies on Enter having added m_shape to this compound shape.
    while (whole.getChildShape(self) != m_shape.get())
        ++self;
    btTransform place = PlaceInBody();
    // The comparison is with the place last given to Bullet, so small moves add up: after three of
    // 0.4 mm in one direction the child is updated.
    if (IsSamePlace(place, whole.getChildTransform(self)))
        return;
    // False leaves the compound shape's bounding box as it was, and the flag marks it as out of
    // date.
    whole.updateChildTransform(self, place, false);
    m_body->m_isOutlineOld = true;
}
}
