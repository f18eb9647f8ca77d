#include "engine/physics/PhysicsWorld.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Simulation.h"
#include "engine/physics/TouchingPairs.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
PhysicsWorld::PhysicsWorld()
    : m_simulation(std::make_unique<Simulation>()),
      m_touches(std::make_unique<TouchingPairs>())
{
}

PhysicsWorld::~PhysicsWorld() = default;

PhysicsWorld& PhysicsWorld::Current()
{
    static Global<std::unique_ptr<PhysicsWorld>> current;
    std::unique_ptr<PhysicsWorld>& world = *current;
    if (!world)
        world = std::make_unique<PhysicsWorld>();
    return *world;
}

void PhysicsWorld::BeginStep()
{
    for (RigidBody* body : m_bodies)
        body->ShowPhysicsPose();
}

void PhysicsWorld::Step()
{
    constexpr float step = Clock::FixedStep();
    FollowObjects();   // also those that have only changed their layer
    for (RigidBody* body : m_bodies)
        body->BeforeSolving(step);
    for (RigidBody* body : m_bodies)
        PhysicsWheel::DriveBody(*body, step);
    m_simulation->Advance(step);
    for (RigidBody* body : m_bodies)
        body->AfterSolving();
    m_touches->Tell(*m_simulation);
}

void PhysicsWorld::ShowBetweenSteps(float share)
{
    for (RigidBody* body : m_bodies)
        body->ShowBetweenSteps(share);
}

void PhysicsWorld::Refresh()
{
    if (SceneObject::TrackedMoves() != m_followedMoves)
        FollowObjects();
}

void PhysicsWorld::FollowObjects()
{
    m_followedMoves = SceneObject::TrackedMoves();
    for (RigidBody* body : m_bodies)
        body->FollowObject();
    for (Collider* collider : m_moving)
        collider->FollowObject();
    for (RigidBody* body : m_bodies)
        body->UpdateOutline();
}

void PhysicsWorld::Add(RigidBody& body)
{
    m_bodies.push_back(&body);
    m_simulation->Add(*body.m_body);
}

void PhysicsWorld::Remove(RigidBody& body)
{
    std::erase(m_bodies, &body);
    m_simulation->Remove(*body.m_body);
}

void PhysicsWorld::Add(Collider& collider)
{
    if (collider.Here().IsStatic())
        return;
    m_moving.push_back(&collider);
    collider.Here().TrackMoves();
}

void PhysicsWorld::Remove(Collider& collider) { std::erase(m_moving, &collider); }

void PhysicsWorld::Forget(Collider& collider) { m_touches->Forget(collider); }
}
