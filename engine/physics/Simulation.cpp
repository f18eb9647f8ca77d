/*
 * Runs Bullet's world one step at a time and answers ray, sphere and closest-point queries. In a
 * step, overlapping pairs that pass PairFilter reach TestPair, which records trigger overlaps in
 * the dispatcher or lets Bullet update contacts; solveConstraints then softens those contacts,
 * sorts them and solves them in one group. Advance empties the step's lists first, so afterwards
 * they describe that step alone. A query has two stages: Near or OnWay fills the shared
 * m_candidates by bounding box, then a static function tests one candidate exactly. Passing the
 * same Cast from candidate to candidate leaves the nearest hit in it.
 */
#include "engine/physics/Simulation.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace engine
{
namespace
{
// The flag for no contact response is what makes an object a trigger here, and it decides which
// way TestPair takes.
bool IsTrigger(const btCollisionObject& object) { return !object.hasContactResponse(); }

// Static and kinematic objects can be active too, but the solver doesn't move them, so being awake
// is not enough.
bool IsMoving(const btCollisionObject& object) { return object.isActive() && !object.isStaticOrKinematicObject(); }

// Bullet's collision world stores the collision object as the client object of its broadphase
// proxy.
const btCollisionObject& ObjectOf(const btBroadphaseProxy* proxy)
{
    return *static_cast<const btCollisionObject*>(proxy->m_clientObject);
}

// Makes a transform without rotation, for points and spheres, whose orientation doesn't matter.
btTransform At(const btVector3& place) { return btTransform(btQuaternion::getIdentity(), place); }

/// The broadphase filter: drops pairs of one body's own objects and pairs of triggers.
struct PairFilter final : btOverlapFilterCallback
{
    // This replaces Bullet's test of groups and masks. Two objects without a body both give null
    // from BodyOf, so they compare equal and are dropped as well.
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override
    {
        const btCollisionObject& first = ObjectOf(a);
        const btCollisionObject& second = ObjectOf(b);
        return Simulation::BodyOf(first) != Simulation::BodyOf(second) && !(IsTrigger(first) && IsTrigger(second));
    }
};

/// The filter that Bullet calls for each pair of child shapes.
bool ShapesMeet(const btCollisionShape* a, const btCollisionShape* b)
{
    // Both shapes need a Collider as their user pointer, because ColliderOf dereferences it.
    return Simulation::Meet(Simulation::ColliderOf(*a), Simulation::ColliderOf(*b));
}

/// Records a trigger's contact points as overlaps.
struct TriggerResult final : btManifoldResult
{
    TriggerResult(const btCollisionObjectWrapper* a, const btCollisionObjectWrapper* b, std::vector<Overlap>& overlaps)
        : btManifoldResult(a, b),
          m_overlaps(overlaps)
    {
    }

    // Overrides the method that would store the point in a manifold, so a trigger leaves nothing
    // for the solver. A positive distance means near but apart; a distance of 0 counts as an
    // overlap.
    void addContactPoint(const btVector3&, const btVector3&, btScalar distance) override
    {
        if (distance > 0)
            return;
        Collider& a = ColliderIn(getBody0Wrap());
        Collider& b = ColliderIn(getBody1Wrap());
        // One side is solid, since PairFilter drops pairs of triggers. Bullet may give the two in
        // either order, so they are put in place here.
        Overlap overlap = IsTrigger(*getBody0Internal()) ? Overlap{&a, &b} : Overlap{&b, &a};
        // One pair often yields several points in a row. This drops repeats that follow each
        // other; TouchingPairs removes the rest after sorting.
        if (m_overlaps.empty() || m_overlaps.back().trigger != overlap.trigger ||
            m_overlaps.back().solid != overlap.solid)
            m_overlaps.push_back(overlap);
    }

private:
    /// The triangles of a mesh come as shapes of their own.
    static Collider& ColliderIn(const btCollisionObjectWrapper* wrap)
    {
        // A triangle has no user pointer, so the search climbs through the parent wrappers until
        // it reaches the shape of a collider.
        while (!wrap->getCollisionShape()->getUserPointer())
            wrap = wrap->m_parent;
        return Simulation::ColliderOf(*wrap->getCollisionShape());
    }

    std::vector<Overlap>& m_overlaps;
};

// Does the work of Bullet's default near callback, but with TriggerResult as the receiver of the
// points. Unlike that callback it doesn't ask whether the objects are awake.
void TestTrigger(btBroadphasePair& pair, const btCollisionObject& a, const btCollisionObject& b,
    SimulationParts::Dispatcher& dispatcher, const btDispatcherInfo& info)
{
    btCollisionObjectWrapper first(nullptr, a.getCollisionShape(), &a, a.getWorldTransform(), -1, -1);
    btCollisionObjectWrapper second(nullptr, b.getCollisionShape(), &b, b.getWorldTransform(), -1, -1);
    // The algorithm is kept in the pair for later steps. The null manifold argument means that it
    // is given none to share.
    if (!pair.m_algorithm)
        pair.m_algorithm = dispatcher.findAlgorithm(&first, &second, nullptr, BT_CONTACT_POINT_ALGORITHMS);
    TriggerResult result(&first, &second, dispatcher.overlaps);
    pair.m_algorithm->processCollision(&first, &second, info, &result);
}

/// Finds a triangle whose plane comes near a box. All in the space of the mesh.
struct NearTriangle final : btTriangleCallback
{
    static constexpr float clearance = 0.05f;   // metres; Bullet acts on a contact only when it is about to touch

    // The centre and the axes of the box.
    btTransform place;
    btVector3 half;
    bool isFound = false;

    void processTriangle(btVector3* corners, int, int) override
    {
        // Not normalised: its length is twice the triangle's area, and the gap below is scaled by
        // the same length.
        const btVector3 normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
        // The distance of the box's centre from the plane, less the reach of the box towards the
        // plane. A vector times a basis gives the vector in the box's own axes, where the half
        // extents apply.
        const float gap =
            std::abs(normal.dot(place.getOrigin() - corners[0])) - half.dot((normal * place.getBasis()).absolute());
        // Comparing squares saves a root for each triangle. With a normal of length 4 and a box
        // 0.1 m off the plane, gap is 0.4, and 0.16 exceeds 0.0025 * 16 = 0.04, so the box is
        // clear. A negative gap needs its own test, as squaring would hide its sign. A degenerate
        // triangle gives 0 and counts as near, which merely costs the full test.
        isFound |= gap <= 0 || gap * gap <= clearance * clearance * normal.length2();
    }
};

/// Returns whether a body's bounding box is clear of a mesh, as a car's is of the ground. This early-out avoids
/// Bullet's full test of each triangle against each collider.
bool IsClearOfMesh(const btCollisionObject& body, const btCollisionObject& mesh)
{
    // Other combinations are reported as not clear and so get Bullet's full test. TestPair calls
    // this in both orders, as either object may be the mesh.
    if (!body.getCollisionShape()->isCompound() || !mesh.getCollisionShape()->isConcave())
        return false;
    btVector3 low, high;
    // Taken with the identity transform, the box lies in the body's own space and turns with the
    // body, which fits closer than a box along the world's axes.
    body.getCollisionShape()->getAabb(btTransform::getIdentity(), low, high);
    NearTriangle search;
    // The middle of the box need not be the body's origin, so it is added as an offset before
    // going from the world into the mesh's space.
    search.place = mesh.getWorldTransform().inverseTimes(body.getWorldTransform() * At((low + high) / 2));
    search.half = (high - low) / 2;
    // Reuses low and high for the box's bounds in mesh space, widened by the clearance, so place
    // and half have to be computed before.
    btTransformAabb(search.half, NearTriangle::clearance, search.place, low, high);
    static_cast<const btConcaveShape*>(mesh.getCollisionShape())->processAllTriangles(&search, low, high);
    return !search.isFound;
}

/// Bullet moves a body out of a triangle the shortest way. For one that lies deep in the ground, that leads sideways or
/// on through it. So the ground pushes up what has its middle above it.
bool PushUp(
    btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b, int, int)
{
    // Shallower contacts keep the normal that Bullet found.
    constexpr float deep = 0.2f;   // metres
    // The triangle can be on either side of the contact, and the sign of the normal depends on
    // which.
    const bool isSecond = b->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
    const btCollisionObjectWrapper& ground = isSecond ? *b : *a;
    const btCollisionObjectWrapper& body = isSecond ? *a : *b;
    if (point.m_distance1 > -deep || ground.getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE)
        return false;
    const auto& triangle = static_cast<const btTriangleShape&>(*ground.getCollisionShape());
    btVector3 up;
    triangle.calcNormal(up);
    // A normal is turned but not moved, so the basis is used and not the whole transform.
    up = ground.getWorldTransform().getBasis() * up;
    const btVector3 corner = ground.getWorldTransform() * triangle.m_vertices1[0];
    // Walls and faces that look down are left to Bullet, and so is a shape whose middle has
    // already passed below the triangle's plane.
    if (up.y() < Simulation::steepestGround || up.dot(body.getWorldTransform().getOrigin() - corner) < 0)
        return false;
    // Bullet's normal points from the second object to the first. If the ground is the first one,
    // the normal has to point down for the body to go up.
    point.m_normalWorldOnB = isSecond ? up : -up;
    // Keeps Bullet's relation that the point on A is the point on B plus normal times distance.
    // The depth stays the same and its direction changes.
    point.m_positionWorldOnB = point.m_positionWorldOnA - point.m_normalWorldOnB * point.m_distance1;
    // Bullet refreshes a lasting contact from its local points, so this one has to match the moved
    // world point.
    point.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnB);
    return true;
}

/// Contacts are solved in the order of these numbers. Bullet's own order depends on all other contacts, so that debris
/// in one corner of a map would change how cars collide in another.
auto PlaceAmongContacts(const btPersistentManifold* contact)
{
    // The manifold needs at least one contact. solveConstraints skips empty ones before it sorts.
    const btManifoldPoint& point = contact->getContactPoint(0);
    // The broadphase numbers tell pairs of objects apart, and the point's indices tell apart the
    // manifolds of different children of the same pair.
    return std::tuple(contact->getBody0()->getBroadphaseHandle()->getUid(),
        contact->getBody1()->getBroadphaseHandle()->getUid(), point.m_index0, point.m_index1);
}

// Destroying the algorithm also releases the manifolds it owns. Otherwise old contacts would stay
// with the dispatcher, and solveConstraints would go on solving them.
void DropContacts(btBroadphasePair& pair, btCollisionDispatcher& dispatcher)
{
    // With null left in the pair, a later test creates a new algorithm.
    if (btCollisionAlgorithm* algorithm = std::exchange(pair.m_algorithm, nullptr))
    {
        // The memory belongs to the dispatcher's pool, so the destructor is called by hand and the
        // memory given back separately.
        algorithm->~btCollisionAlgorithm();
        dispatcher.freeCollisionAlgorithm(algorithm);
    }
}

// Bullet calls this for the overlapping pairs in each step. Cheap exclusions come first, so that
// the search through a mesh's triangles is made just for pairs with a waking body.
void TestPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info)
{
    const btCollisionObject& a = ObjectOf(pair.m_pProxy0);
    const btCollisionObject& b = ObjectOf(pair.m_pProxy1);
    const btCollisionShape& shapeA = *a.getCollisionShape();
    const btCollisionShape& shapeB = *b.getCollisionShape();
    if (!shapeA.isCompound() && !shapeB.isCompound() && !ShapesMeet(&shapeA, &shapeB))
        return;   // compound shapes are filtered child by child
    // Triggers come before the tests for sleep and for static objects. A body that falls asleep in
    // a trigger is thus still recorded in each step, or TouchingPairs would report that it had
    // left.
    if (IsTrigger(a) || IsTrigger(b))
        TestTrigger(pair, a, b, static_cast<SimulationParts::Dispatcher&>(dispatcher), info);
    else if (a.isStaticOrKinematicObject() && b.isStaticOrKinematicObject())
        return;
    else if (!a.isActive() && !b.isActive())
        return;   // a sleeping body keeps its contacts
    else if (IsClearOfMesh(a, b) || IsClearOfMesh(b, a))
        DropContacts(pair, dispatcher);
    else
        btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

/// Uses the exact slab method; Bullet would iterate, as for any convex shape.
bool CastRayAtBox(const Simulation::Candidate& box, const btVector3& from, const btVector3& to, Simulation::Cast& cast)
{
    // Includes the margin, so this is the box's full size.
    const btVector3 half = static_cast<const btBoxShape*>(box.shape)->getHalfExtentsWithMargin();
    const btVector3 start = box.place.invXform(from);
    // A direction is only rotated into the box's axes. Since lengths don't change, fractions of
    // the way are the same in both spaces.
    const btVector3 way = (to - from) * box.place.getBasis();
    // The ray is inside the box between these two fractions. Starting from the best hit so far
    // rejects a box that lies behind it.
    float enters = 0, leaves = cast.fraction;
    int face = -1;   // stays so for a ray that starts inside
    for (int axis = 0; axis < 3; ++axis)
    {
        // A ray parallel to two faces never crosses them, so it misses if it runs outside them. If
        // it runs between them, this axis sets no limit and the division by zero is skipped.
        if (way[axis] == 0 && std::abs(start[axis]) > half[axis])
            return false;
        if (way[axis] == 0)
            continue;
        // The coordinate of the face through which the ray leaves on this axis; the opposite one
        // is where it enters. With half = 1, start = -3 and way = 8, it enters at 0.25 and leaves
        // at 0.5.
        const float side = std::copysign(half[axis], way[axis]);
        leaves = std::min(leaves, (side - start[axis]) / way[axis]);
        if (const float at = (-side - start[axis]) / way[axis]; at > enters)
        {
            enters = at;
            face = axis;
        }
    }
    // No face means that the ray starts inside, on the surface or beyond the box. Entering on one
    // axis after leaving on another means that it passes by.
    if (face < 0 || enters >= leaves)
        return false;
    // The normal lies along the axis that was entered last and points against the ray.
    cast = {enters, box.place.getBasis().getColumn(face) * -std::copysign(1.f, way[face]), from.lerp(to, enters)};
    return true;
}

/// Tests the triangles in the ray's box. For a short ray that is faster than following it through the mesh's tree.
bool CastShortRayAtMesh(
    const Simulation::Candidate& mesh, const btVector3& from, const btVector3& to, Simulation::Cast& cast)
{
    struct Nearest final : btTriangleRaycastCallback
    {
        using btTriangleRaycastCallback::btTriangleRaycastCallback;
        btVector3 normal;

        btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int) override
        {
            // The base class takes the returned fraction as its new limit, so a later triangle is
            // reported if it is nearer, and the last normal belongs to the nearest hit.
            normal = hitNormal;
            return fraction;
        }
    };
    // The ray goes into the mesh's space, so that the triangles needn't be transformed. Triangles
    // seen from behind are ignored.
    Nearest nearest(mesh.place.invXform(from), mesh.place.invXform(to), btTriangleRaycastCallback::kF_FilterBackfaces);
    nearest.m_hitFraction = cast.fraction;
    btVector3 low = nearest.m_from, high = nearest.m_from;
    low.setMin(nearest.m_to);
    high.setMax(nearest.m_to);
    static_cast<const btConcaveShape*>(mesh.shape)->processAllTriangles(&nearest, low, high);
    // The fraction is still the initial one if no triangle was hit.
    if (nearest.m_hitFraction >= cast.fraction)
        return false;
    cast = {nearest.m_hitFraction, mesh.place.getBasis() * nearest.normal, from.lerp(to, nearest.m_hitFraction)};
    return true;
}
}

// Besides setting up this world, the constructor sets some of Bullet's global variables, which
// apply to the whole process.
Simulation::Simulation() : btDiscreteDynamicsWorld(&dispatcher, &pairs, &solver, &configuration)
{
    // The pair cache keeps a pointer to the filter, so the filter has to outlive it. It has no
    // state and can be shared.
    static PairFilter filter;
    pairs.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    // TestPair casts the dispatcher to SimulationParts::Dispatcher, so it may be set only on a
    // dispatcher of that type.
    dispatcher.setNearCallback(TestPair);
    gCompoundChildShapePairCallback = ShapesMeet;
    gCompoundCompoundChildShapePairCallback = ShapesMeet;

    gContactAddedCallback = PushUp;
    gDbvtMargin = 0.6f;   // metres that an object may move before the broadphase tree is updated

    setGravity({0, 0, 0});   // each body applies its own gravity
    getDispatchInfo().m_useContinuous = false;
    getSolverInfo().m_splitImpulsePenetrationThreshold = 0;   // depenetration adds no velocity
    gDeactivationTime = 0.5f;   // seconds that a body rests before it sleeps
}

// The object needs its shape by now, because the shape decides whether PushUp is called for its
// contacts.
void Simulation::Add(btCollisionObject& object)
{
    if (object.getCollisionShape()->isConcave())
        object.setCollisionFlags(
            object.getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);   // PushUp
    // Two objects added here thus meet with 0.7 * 0.7 = 0.49.
    object.setFriction(0.7f);   // Bullet multiplies the friction of both objects
    constexpr int all = -1;   // with Bullet's own groups kinematic bodies never meet a trigger
    if (btRigidBody* body = btRigidBody::upcast(&object))
        addRigidBody(body, all, all);
    else
    {
        object.forceActivationState(ISLAND_SLEEPING);   // or it would keep the bodies on it awake
        addCollisionObject(&object, all, all);
    }
}

void Simulation::Remove(btCollisionObject& object)
{
    // This comes first, because removal destroys the broadphase proxy whose box WakeAround reads.
    WakeAround(object);
    removeCollisionObject(&object);
}

void Simulation::WakeAround(const btCollisionObject& object)
{
    // An object outside the world has no proxy, and nothing rests on a trigger, so neither wakes
    // anything.
    const btBroadphaseProxy* own = object.getBroadphaseHandle();
    if (!own || IsTrigger(object))
        return;
    // Compares the boxes stored in the broadphase, so call this while they still show the old
    // place. A sleeping body passed in overlaps itself and wakes too.
    for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i)
        if (btRigidBody& body = *m_nonStaticRigidBodies[i]; !body.isActive())
            if (const btBroadphaseProxy* other = body.getBroadphaseHandle();
                TestAabbAgainstAabb2(own->m_aabbMin, own->m_aabbMax, other->m_aabbMin, other->m_aabbMax))
                body.activate(true);
}

void Simulation::ForgetPairs(btCollisionObject& object)
{
    // Frees the algorithms cached for the object's pairs but keeps the pairs, so the next step
    // builds new ones for the current shape and layer.
    if (btBroadphaseProxy* proxy = object.getBroadphaseHandle())
        pairs.getOverlappingPairCache()->cleanProxyFromPairs(proxy, &dispatcher);
}

void Simulation::Advance(float step)
{
    dispatcher.overlaps.clear();
    m_scraping.clear();
    m_pushed.clear();
    // With 0 as the number of substeps Bullet makes a single step of exactly this length instead
    // of splitting it into fixed ones.
    stepSimulation(step, 0);
}

/// Solves all waking bodies together, which for few bodies is faster than island by island.
void Simulation::solveConstraints(btContactSolverInfo& info)
{
    // Has to run before the lists are filled, since IsMoving depends on the sleep states that it
    // sets.
    getSimulationIslandManager()->buildIslands(&dispatcher, this);   // wakes bodies, and puts others to sleep

    m_solvedBodies.clear();
    for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i)
        if (IsMoving(*m_nonStaticRigidBodies[i]))
            m_solvedBodies.push_back(m_nonStaticRigidBodies[i]);

    m_solvedContacts.clear();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        // Contacts between resting objects need no solving, and an empty manifold has no first
        // point for PlaceAmongContacts to read.
        if (manifold.getNumContacts() == 0 || !(IsMoving(*manifold.getBody0()) || IsMoving(*manifold.getBody1())))
            continue;
        // The solver reads depth and friction from the points, so they are changed before it runs.
        SoftenContact(manifold, info);
        m_solvedContacts.push_back(&manifold);
    }
    std::ranges::sort(m_solvedContacts, {}, PlaceAmongContacts);
    solver.solveGroup(m_solvedBodies.data(), int(m_solvedBodies.size()), m_solvedContacts.data(),
        int(m_solvedContacts.size()), nullptr, 0, info, nullptr, &dispatcher);
}

/// Limits the depenetration speed by capping the depth that the solver sees. Upright surfaces have no friction, so that
/// cars slide off walls and off each other instead of catching.
void Simulation::SoftenContact(btPersistentManifold& manifold, const btContactSolverInfo& info)
{
    // The slower of the two limits counts. It doesn't stay at the maximum, because the caller
    // passes manifolds with at least one moving body.
    float speed = FLT_MAX;
    for (const btCollisionObject* object : {manifold.getBody0(), manifold.getBody1()})
        if (!object->isStaticOrKinematicObject())
            speed = std::min(speed, BodyOf(*object)->MaxSeparationSpeed);
    // Both sides are recorded, so the kinematic body counts as pushed too. A null for an object
    // without a body does no harm in a list that is only compared.
    if (manifold.getBody0()->isKinematicObject() || manifold.getBody1()->isKinematicObject())
        m_pushed.insert(m_pushed.end(), {BodyOf(*manifold.getBody0()), BodyOf(*manifold.getBody1())});
    // The solver separates objects at depth * erp2 / step, and this solves that for the depth. A
    // limit of 3 m/s, a step of 0.02 s and an erp2 of 0.2 give 0.3 m, so a point 1 m deep is
    // treated as 0.3 m deep.
    float depth = speed * info.m_timeStep / info.m_erp2;
    for (int k = 0; k < manifold.getNumContacts(); ++k)
    {
        btManifoldPoint& point = manifold.getContactPoint(k);
        // Penetration is negative, so max limits it. Points that are still apart keep their
        // positive distance.
        point.m_distance1 = std::max(point.m_distance1, -depth);
        // The sign depends on the order of the objects, hence the absolute value. A limit of 0.5
        // is the cosine of 60 degrees, so slopes up to that angle keep their friction.
        if (std::abs(point.m_normalWorldOnB.y()) >= steepestGround)
            continue;
        point.m_combinedFriction = 0;
        m_scraping.insert(m_scraping.end(), {BodyOf(*manifold.getBody0()), BodyOf(*manifold.getBody1())});
    }
}

// The user pointer is the RigidBody, or null for an object without one.
RigidBody* Simulation::BodyOf(const btCollisionObject& object)
{
    return static_cast<RigidBody*>(object.getUserPointer());
}

// Shapes that aren't a collider's own, such as the triangles of a mesh, must not be passed, as
// their user pointer is null.
Collider& Simulation::ColliderOf(const btCollisionShape& shape)
{
    return *static_cast<Collider*>(shape.getUserPointer());
}

bool Simulation::Meet(const Collider& a, const Collider& b)
{
    return Layers::Touch(a.Here().Layer, b.Here().Layer) && !a.IsDying() && !b.IsDying();
}

// Queries

void Simulation::AddCandidates(const btCollisionObject& object, const Filter& filter)
{
    // The first test for null matters: without it, a filter that excepts no body would drop the
    // objects that have none.
    if ((filter.except && BodyOf(object) == filter.except) ||
        (IsTrigger(object) && filter.triggers == Triggers::Ignore))
        return;
    auto add = [&](const btCollisionShape& shape, const btTransform& place) {
        Collider& collider = ColliderOf(shape);
        // Tested for each collider and not once for the object, because the colliders of one body
        // can be on different layers.
        if (filter.mask.Has(collider.Here().Layer) && !collider.IsDying())
            m_candidates.push_back({&collider, &shape, place});
    };
    const btCollisionShape& shape = *object.getCollisionShape();
    if (!shape.isCompound())
        return add(shape, object.getWorldTransform());
    const auto& compound = static_cast<const btCompoundShape&>(shape);
    // The child's place is relative to the body, so the two transforms are combined into a place
    // in the world.
    for (int i = 0; i < compound.getNumChildShapes(); ++i)
        add(*compound.getChildShape(i), object.getWorldTransform() * compound.getChildTransform(i));
}

std::span<const Simulation::Candidate> Simulation::Near(
    const btVector3& low, const btVector3& high, const Filter& filter)
{
    struct Collect final : btBroadphaseAabbCallback
    {
        Simulation& simulation;
        const Filter& filter;

        Collect(Simulation& simulation, const Filter& filter) : simulation(simulation), filter(filter) {}
        bool process(const btBroadphaseProxy* proxy) override
        {
            simulation.AddCandidates(ObjectOf(proxy), filter);
            return true;
        }
    };
    // Near and OnWay share this buffer, so a query made while going through the results of another
    // overwrites them.
    m_candidates.clear();
    Collect collect(*this, filter);
    // The broadphase keeps widened boxes, and a body hit here adds its colliders without testing
    // their own boxes. Candidates may therefore lie outside the region and need an exact test.
    pairs.aabbTest(low, high, collect);
    return m_candidates;
}

std::span<const Simulation::Candidate> Simulation::OnWay(
    const btVector3& from, const btVector3& to, float radius, const Filter& filter)
{
    struct Collect final : btBroadphaseRayCallback
    {
        Simulation& simulation;
        const Filter& filter;

        Collect(Simulation& simulation, const Filter& filter, const btVector3& way)
            : simulation(simulation),
              filter(filter)
        {
            for (int i = 0; i < 3; ++i)
            {
                // The direction isn't normalised, so distances along it are fractions of the way,
                // and the limit of 1 below ends the search at `to`. A large number stands in for
                // dividing by zero.
                m_rayDirectionInverse[i] = way[i] == 0 ? BT_LARGE_FLOAT : 1 / way[i];
                m_signs[i] = m_rayDirectionInverse[i] < 0;
            }
            m_lambda_max = 1;
        }
        bool process(const btBroadphaseProxy* proxy) override
        {
            simulation.AddCandidates(ObjectOf(proxy), filter);
            return true;
        }
    };
    const btVector3 reach(radius, radius, radius);
    constexpr float shortWay = 4;   // metres; here testing the way's box is faster than following the way
    // Squared lengths are compared to save the root.
    if (from.distance2(to) < shortWay * shortWay)
    {
        btVector3 low = from, high = from;
        low.setMin(to);
        high.setMax(to);
        return Near(low - reach, high + reach, filter);
    }
    m_candidates.clear();
    Collect collect(*this, filter, to - from);
    // Widening the boxes by the radius on each side turns the sphere's way into that of a point.
    pairs.rayTest(from, to, collect, -reach, reach);
    return m_candidates;
}

bool Simulation::CastRay(const Candidate& candidate, const btVector3& from, const btVector3& to, Cast& cast)
{
    struct Result final : RayResultCallback
    {
        btVector3 normal;

        btScalar addSingleResult(LocalRayResult& result, bool) override
        {
            normal = result.m_hitNormalLocal;
            return m_closestHitFraction = result.m_hitFraction;
        }
    };
    // Boxes and short rays at meshes have their own faster tests; the rest goes through Bullet.
    if (candidate.shape->getShapeType() == BOX_SHAPE_PROXYTYPE)
        return CastRayAtBox(candidate, from, to, cast);
    constexpr float shortRay = 8;   // metres
    if (candidate.shape->isConcave() && from.distance2(to) < shortRay * shortRay)
        return CastShortRayAtMesh(candidate, from, to, cast);
    Result result;
    // Bullet then reports nearer hits only, and an unchanged fraction afterwards means that there
    // was none.
    result.m_closestHitFraction = cast.fraction;
    result.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
    // The wrapper has no collision object, so Result must not read one from the hit.
    btCollisionObjectWrapper wrap(nullptr, candidate.shape, nullptr, candidate.place, -1, -1);
    rayTestSingleInternal(At(from), At(to), &wrap, result);
    if (result.m_closestHitFraction >= cast.fraction)
        return false;
    cast = {result.m_closestHitFraction, result.normal, from.lerp(to, result.m_closestHitFraction)};
    return true;
}

bool Simulation::CastSphere(
    const Candidate& candidate, const btVector3& from, const btVector3& to, float radius, Cast& cast)
{
    struct Result final : ConvexResultCallback
    {
        btVector3 normal, point;

        btScalar addSingleResult(LocalConvexResult& result, bool) override
        {
            normal = result.m_hitNormalLocal;
            point = result.m_hitPointLocal;
            return m_closestHitFraction = result.m_hitFraction;
        }
    };
    Result result;
    result.m_closestHitFraction = cast.fraction;
    btSphereShape sphere(radius);
    btCollisionObjectWrapper wrap(nullptr, candidate.shape, nullptr, candidate.place, -1, -1);
    objectQuerySingleInternal(&sphere, At(from), At(to), &wrap, result, 0);
    if (result.m_closestHitFraction >= cast.fraction)
        return false;
    // The point is where the sphere touches the surface. The sphere's centre at that moment is
    // `from.lerp(to, fraction)`.
    cast = {result.m_closestHitFraction, result.normal, result.point};
    return true;
}

namespace
{
// Keeps the nearest point found so far. The distance starts at the reach and shrinks, so `closest`
// is set only if a triangle lies within reach.
struct ClosestOnTriangles final : btTriangleCallback
{
    btVector3 from, closest;
    float distance;
    btVoronoiSimplexSolver solver;

    ClosestOnTriangles(const btVector3& from, float reach) : from(from), distance(reach) {}
    void processTriangle(btVector3* corners, int, int) override
    {
        btSubSimplexClosestResult result;
        solver.closestPtPointTriangle(from, corners[0], corners[1], corners[2], result);
        float found = from.distance(result.m_closestPointOnSimplex);
        if (found > distance)
            return;
        distance = found;
        closest = result.m_closestPointOnSimplex;
    }
};
}

// Boxes are solved by clamping, meshes triangle by triangle and other convex shapes by Bullet's
// GJK. The point has a meaning only if the result is true.
bool Simulation::FindClosestPoint(const Candidate& candidate, const btVector3& from, float reach, btVector3& point)
{
    if (candidate.shape->getShapeType() == BOX_SHAPE_PROXYTYPE)
    {
        const btVector3 half = static_cast<const btBoxShape*>(candidate.shape)->getHalfExtentsWithMargin();
        const btVector3 local = candidate.place.invXform(from);
        btVector3 inside = local;
        // Clamps the point to the box. With half extents of 1, (3, 0.5, 0) becomes (1, 0.5, 0), at
        // a distance of 2.
        inside.setMin(half);
        inside.setMax(-half);
        // A point that clamping didn't change is inside. Returning `from` itself avoids the
        // rounding of a transform there and back.
        point = inside == local ? from : candidate.place * inside;
        return inside.distance(local) < reach;
    }
    if (candidate.shape->isConcave())
    {
        btVector3 local = candidate.place.invXform(from);
        btVector3 around(reach, reach, reach);
        ClosestOnTriangles search(local, reach);
        // The box around the point holds all that can be within reach, so the other triangles
        // needn't be visited.
        static_cast<const btConcaveShape*>(candidate.shape)
            ->processAllTriangles(&search, local - around, local + around);
        point = candidate.place * search.closest;
        return search.distance < reach;
    }
    // A sphere of radius 0 stands for the point, as the detector works on two convex shapes.
    btSphereShape origin(0);
    btVoronoiSimplexSolver simplex;
    btGjkEpaPenetrationDepthSolver depth;
    btGjkPairDetector detector(&origin, static_cast<const btConvexShape*>(candidate.shape), &simplex, &depth);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = At(from);
    input.m_transformB = candidate.place;
    btPointCollector found;
    detector.getClosestPoints(input, found, nullptr);
    // A distance of zero or less means that the point is inside. The penetration solver given
    // above lets the detector return a result in that case.
    point = found.m_distance > 0 ? found.m_pointInWorld : from;
    return found.m_hasResult && found.m_distance < reach;
}
}
