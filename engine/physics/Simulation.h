#pragma once

#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"

namespace engine
{
class RigidBody;

/// A trigger and a solid collider in it.
struct Overlap
{
    Collider* trigger;
    Collider* solid;
};

/// The objects that Bullet's world depends on. As a base class they are constructed before it.
struct SimulationParts
{
    /// Also collects the triggers' overlaps.
    struct Dispatcher : btCollisionDispatcher
    {
        using btCollisionDispatcher::btCollisionDispatcher;
        std::vector<Overlap> overlaps;
    };

    /// Bullet fills its pools at once, 7 MB by default, and uses the heap when they are used up.
    struct SmallPools : btDefaultCollisionConstructionInfo
    {
        SmallPools() { m_defaultMaxPersistentManifoldPoolSize = m_defaultMaxCollisionAlgorithmPoolSize = 512; }
    };

    btDefaultCollisionConfiguration configuration{SmallPools()};
    Dispatcher dispatcher{&configuration};
    btDbvtBroadphase pairs;
    btSequentialImpulseConstraintSolver solver;
};

/// Bullet's world with this engine's collision filter, depenetration limit and queries. Its objects are bodies, whose
/// child shapes are their colliders; triggers; and solid colliders without a body.
class Simulation final : private SimulationParts, public btDiscreteDynamicsWorld
{
public:
    static constexpr float steepestGround = 0.5f;   // the normal's y component; what is steeper is a wall

    Simulation();

    void Add(btCollisionObject& object);
    void Remove(btCollisionObject& object);
    /// Drops the object's cached contacts, after a change of shape or layer.
    void ForgetPairs(btCollisionObject& object);
    /// Wakes the sleeping bodies at an object that is about to move or vanish.
    void WakeAround(const btCollisionObject& object);
    void Advance(float step);
    /// Whether the body was pressed against an upright surface in the last step.
    bool IsScraping(const RigidBody& body) const { return std::ranges::count(m_scraping, &body) > 0; }
    /// Whether it touched a kinematic body in the last step.
    bool IsPushed(const RigidBody& body) const { return std::ranges::count(m_pushed, &body) > 0; }

    /// Returns null for a collider without a body.
    static RigidBody* BodyOf(const btCollisionObject& object);
    static Collider& ColliderOf(const btCollisionShape& shape);
    /// Returns whether the colliders' layers collide and neither is being destroyed.
    static bool Meet(const Collider& a, const Collider& b);

    const std::vector<Overlap>& Overlaps() const { return dispatcher.overlaps; }
    btCollisionDispatcher& Contacts() { return dispatcher; }

    /// Which colliders a query looks at.
    struct Filter
    {
        LayerMask mask;
        Triggers triggers = Triggers::Hit;
        const RigidBody* except = nullptr;
    };
    struct Candidate
    {
        Collider* collider;
        const btCollisionShape* shape;
        btTransform place;
    };
    /// The colliders whose boxes come near: in a region, or on the way of a sphere. Valid until the next call.
    std::span<const Candidate> Near(const btVector3& low, const btVector3& high, const Filter& filter);
    std::span<const Candidate> OnWay(const btVector3& from, const btVector3& to, float radius, const Filter& filter);

    struct Cast
    {
        float fraction = 1;   // of the way
        btVector3 normal;
        btVector3 point;
    };
    /// Returns whether the ray hits before `cast.fraction`, and updates `cast` if so.
    static bool CastRay(const Candidate& candidate, const btVector3& from, const btVector3& to, Cast& cast);
    static bool CastSphere(
        const Candidate& candidate, const btVector3& from, const btVector3& to, float radius, Cast& cast);
    /// Finds the collider's nearest point within `reach`. A point inside gives itself.
    static bool FindClosestPoint(const Candidate& candidate, const btVector3& from, float reach, btVector3& point);

private:
    void updateAabbs() override {}   // boxes are updated when their objects move
    void createPredictiveContacts(btScalar) override {}   // bodies detect collisions on their way themselves
    void solveConstraints(btContactSolverInfo& info) override;
    void SoftenContact(btPersistentManifold& manifold, const btContactSolverInfo& info);
    void AddCandidates(const btCollisionObject& object, const Filter& filter);

    std::vector<Candidate> m_candidates;
    std::vector<btCollisionObject*> m_solvedBodies;
    std::vector<btPersistentManifold*> m_solvedContacts;
    // Only compared, never dereferenced.
    std::vector<const RigidBody*> m_scraping;
    std::vector<const RigidBody*> m_pushed;
};
}
