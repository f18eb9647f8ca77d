#pragma once

#include "engine/base/maths/Math.h"

#include <memory>
#include <vector>

namespace engine
{
class Collider;
class RigidBody;
class Simulation;
class TouchingPairs;

/// All bodies and colliders of the running program.
class PhysicsWorld
{
public:
    PhysicsWorld();
    ~PhysicsWorld();
    static PhysicsWorld& Current();

    // For the frame loop
    /// Before the components' physics steps: objects show the poses that physics works with.
    void BeginStep();
    /// Runs after the components' physics steps: applies the wheels, moves the bodies, and reports contacts and
    /// triggers.
    void Step();
    /// After the last step of a frame, and in frames without one: interpolated bodies show a pose between the last two
    /// steps. `share` is how much of the next step has already passed.
    void ShowBetweenSteps(float share);

    // For bodies, colliders and queries
    void Add(RigidBody& body);
    void Remove(RigidBody& body);
    void Add(Collider& collider);
    void Remove(Collider& collider);
    /// Reports the end of the collider's contacts and triggers before it is destroyed.
    void Forget(Collider& collider);
    /// Moves every shape to its object's current pose.
    void Refresh();
    Simulation& TheSimulation() { return *m_simulation; }

private:
    void FollowObjects();

    std::unique_ptr<Simulation> m_simulation;
    std::unique_ptr<TouchingPairs> m_touches;
    std::vector<RigidBody*> m_bodies;
    std::vector<Collider*> m_moving;   // colliders whose object may move
    uint64_t m_followedMoves = 0;   // SceneObject::TrackedMoves when the shapes were last moved
};
}
