#include "engine/physics/RigidBody.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/Simulation.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(RigidBody)

namespace
{
constexpr float gravity = 9.81f;
constexpr float restingSpeed = 0.1f;   // metres a second
constexpr float restingTurnSpeed = 0.2f;   // radians a second

btVector3 FreeAxes(Freeze frozen, Freeze x, Freeze y, Freeze z)
{
    return btVector3(!(frozen & x), !(frozen & y), !(frozen & z));
}

struct Outline
{
    btVector3 middle;
    float thickness;   // the shortest side of its box
};

Outline OutlineOf(const btCollisionShape& shape)
{
    btVector3 low, high;
    shape.getAabb(btTransform::getIdentity(), low, high);
    const btVector3 size = high - low;
    return {(low + high) / 2, size[size.minAxis()]};
}
}

RigidBody::RigidBody() : m_shape(std::make_unique<btCompoundShape>())
{
    btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, m_shape.get());
    m_body = std::make_unique<btRigidBody>(info);
    m_body->setUserPointer(this);
    m_body->setSleepingThresholds(restingSpeed, restingTurnSpeed);
    m_body->setFlags(0);   // no gyroscopic forces
}

RigidBody::~RigidBody() = default;

void RigidBody::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("mass", Mass)("drag", Drag)("turnDrag", TurnDrag)("maxSeparationSpeed", MaxSeparationSpeed);
    fields("kinematic", Kinematic)("falls", Falls)("interpolated", Interpolated)("continuous", Continuous);
    fields("frozen", Frozen);
    fields(
        "centreOfMass", [this] { return CentreOfMass(); }, [this](Vec3 centre) { SetCentreOfMass(centre); });
}

void RigidBody::StepActivate()
{
    NoteShown();
    m_pose = m_previousPose = m_shown;
    PhysicsWorld::Current().Add(*this);
    PlaceShape();
    m_body->setInterpolationWorldTransform(m_body->getWorldTransform());
    for (const Ref<Collider>& collider : Here().AllBelow<Collider>(Inactive::Skip))
        if (collider->IsLive())
            collider->ShapeChanged();   // this body may be a nearer ancestor than its previous one
}

void RigidBody::StepDeactivate()
{
    for (Collider* collider : std::vector<Collider*>(m_colliders))
    {
        collider->Leave();
        if (!collider->IsDying() && collider->Here().IsActiveInTree())
            collider->Enter();
    }
    PhysicsWorld::Current().Remove(*this);
    SetVelocity({});
    SetAngularVelocity({});
}

// Settings and shape

void RigidBody::ShapeChanged()
{
    m_hasNewShape = true;
    if (!IsLive())
        return;
    Simulation& simulation = PhysicsWorld::Current().TheSimulation();
    simulation.ForgetPairs(*m_body);
    simulation.updateSingleAabb(m_body.get());
}

void RigidBody::ApplySettings()
{
    if (!m_hasNewShape && Mass == m_appliedMass && Kinematic == m_appliedKinematic && Frozen == m_appliedFreeze)
        return;
    if (Kinematic != m_appliedKinematic)
        PhysicsWorld::Current().TheSimulation().ForgetPairs(*m_body);
    if (m_shape->getNumChildShapes() > 0)
        SetCentreOfMass(CentreOfMass());
    m_body->activate(true);
    m_hasNewShape = false;
    m_appliedMass = Mass;
    m_appliedKinematic = Kinematic;
    m_appliedFreeze = Frozen;

    float mass = Kinematic ? 0 : std::max(Mass, 0.001f);
    btVector3 inertia(mass / 10, mass / 10, mass / 10);   // of a ball with a radius of half a metre
    if (m_shape->getNumChildShapes() > 0)
        m_shape->calculateLocalInertia(mass, inertia);
    m_body->setMassProps(mass, inertia);
    m_body->setInvInertiaDiagLocal(
        m_body->getInvInertiaDiagLocal() * FreeAxes(Frozen, Freeze::TurnX, Freeze::TurnY, Freeze::TurnZ));
    m_body->updateInertiaTensor();
    m_body->setLinearFactor(FreeAxes(Frozen, Freeze::PositionX, Freeze::PositionY, Freeze::PositionZ));
    // Bullet treats a body without mass as static.
    m_body->setCollisionFlags(
        Kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_DYNAMIC_OBJECT);
}

Vec3 RigidBody::CentreOfMass() const
{
    if (m_hasCentre || m_shape->getNumChildShapes() == 0)
        return m_centre;
    return m_centre + FromBullet(OutlineOf(*m_shape).middle);
}

void RigidBody::SetCentreOfMass(Vec3 centre)
{
    m_hasCentre = true;
    if (centre == m_centre)
        return;
    // Shifts the child shapes in the opposite direction, so that the colliders stay in place.
    btTransform shift(btQuaternion::getIdentity(), ToBullet(m_centre - centre));
    for (int i = 0; i < m_shape->getNumChildShapes(); ++i)
        m_shape->updateChildTransform(i, shift * m_shape->getChildTransform(i));
    m_centre = centre;
    if (IsLive())
        PlaceShape();
    ShapeChanged();
}

// Its pose

/// Returns the pose for physics: it includes moves by other code, but not the interpolation between steps.
RigidBody::Pose RigidBody::PhysicsPose() const
{
    if (Here().MoveCount() == m_shownMoves)
        return m_pose;
    Vec3 position = Here().Position();
    Rotation turn = Here().Turn();
    return {position == m_shown.position ? m_pose.position : position, turn == m_shown.turn ? m_pose.turn : turn};
}

void RigidBody::NoticeMove()
{
    if (Here().MoveCount() == m_shownMoves)
        return;
    if (!m_body->isActive() && IsLive())
        PhysicsWorld::Current().TheSimulation().WakeAround(*m_body);
    m_pose = m_previousPose = PhysicsPose();
    NoteShown();
}

void RigidBody::NoteShown()
{
    m_shown = {Here().Position(), Here().Turn()};
    m_shownMoves = Here().MoveCount();
}

void RigidBody::Show(const Pose& pose)
{
    Here().SetPose(pose.position, pose.turn);
    NoteShown();
}

void RigidBody::ShowPhysicsPose()
{
    NoticeMove();
    if (m_shown != m_pose)
        Show(m_pose);
}

void RigidBody::ShowBetweenSteps(float share)
{
    if (!Interpolated || Kinematic || !m_body->isActive())
        return;
    NoticeMove();
    Show({Lerp(m_previousPose.position, m_pose.position, share), Lerp(m_previousPose.turn, m_pose.turn, share)});
}

void RigidBody::FollowObject()
{
    if (Here().MoveCount() == m_moves)
        return;
    NoticeMove();
    PlaceShape();
}

void RigidBody::PlaceShape()
{
    m_moves = Here().MoveCount();
    Rotation turn = Here().Turn();
    btTransform place = ToBullet(Here().Position() + turn * m_centre, turn);
    if (m_appliedKinematic)
        m_body->setWorldTransform(place);   // Bullet derives its velocity from the previous transform
    else
        m_body->setCenterOfMassTransform(place);
    PhysicsWorld::Current().TheSimulation().updateSingleAabb(m_body.get());
}

void RigidBody::UpdateOutline()
{
    if (!std::exchange(m_isOutlineOld, false))
        return;
    m_shape->recalculateLocalAabb();
    m_body->activate();
    PhysicsWorld::Current().TheSimulation().updateSingleAabb(m_body.get());
}

Vec3 RigidBody::Position() const { return PhysicsPose().position; }
Rotation RigidBody::Turn() const { return PhysicsPose().turn; }
void RigidBody::SetPosition(Vec3 position) { Here().SetPosition(position); }
void RigidBody::SetTurn(Rotation turn) { Here().SetTurn(turn); }

// Its motion

Vec3 RigidBody::Velocity() const { return FromBullet(m_body->getLinearVelocity()); }
Vec3 RigidBody::AngularVelocity() const { return FromBullet(m_body->getAngularVelocity()); }

void RigidBody::SetVelocity(Vec3 velocity)
{
    m_body->activate();
    m_body->setLinearVelocity(ToBullet(velocity));
}

void RigidBody::SetAngularVelocity(Vec3 velocity)
{
    m_body->activate();
    m_body->setAngularVelocity(ToBullet(velocity));
}

Vec3 RigidBody::VelocityAt(Vec3 point) const { return Velocity() + Cross(AngularVelocity(), point - WorldCentre()); }

Vec3 RigidBody::WorldCentre() const
{
    Pose pose = PhysicsPose();
    return pose.position + pose.turn * m_centre;
}

void RigidBody::AddForce(Vec3 force, Push push)
{
    ApplySettings();
    m_body->activate();
    if (push == Push::Force)
        m_body->applyCentralForce(ToBullet(force));
    else if (push == Push::Acceleration)
        m_body->applyCentralForce(ToBullet(force * Mass));
    else if (push == Push::Impulse)
        m_body->applyCentralImpulse(ToBullet(force));
    else
        m_body->applyCentralImpulse(ToBullet(force * Mass));
}

void RigidBody::AddTorque(Vec3 torque, Push push)
{
    ApplySettings();
    m_body->activate();
    btVector3 turning = ToBullet(torque);
    if (push == Push::Force)
        m_body->applyTorque(turning);
    else if (push == Push::Impulse)
        m_body->applyTorqueImpulse(turning);
    else if (!Kinematic)   // not through the inertia tensor, which has no inverse while an axis is frozen
        SetAngularVelocity(AngularVelocity() + torque * (push == Push::Velocity ? 1 : Clock::FixedStep()));
}

void RigidBody::AddForceAt(Vec3 force, Vec3 point)
{
    ApplySettings();
    m_body->activate();
    m_body->applyForce(ToBullet(force), ToBullet(point - WorldCentre()));
}

void RigidBody::BeforeSolving(float step)
{
    ApplySettings();
    // Only free bodies under gravity may sleep. Wheeled and kinematic bodies can start moving at any time.
    if (Kinematic || !Falls || !m_wheels.empty())
        m_body->forceActivationState(DISABLE_DEACTIVATION);
    else if (m_body->getActivationState() == DISABLE_DEACTIVATION)
        m_body->forceActivationState(ACTIVE_TAG);

    if (Kinematic)
    {
        constexpr float jump = 2;   // metres in one step; more is a teleport, which must give no velocity
        if (m_body->getInterpolationWorldTransform().getOrigin().distance(m_body->getWorldTransform().getOrigin()) >
            jump)
            m_body->setInterpolationWorldTransform(m_body->getWorldTransform());
        return;
    }
    btVector3 velocity = m_body->getLinearVelocity() * m_body->getLinearFactor() * std::max(0.f, 1 - Drag * step);
    btVector3 turning = m_body->getAngularVelocity() * std::max(0.f, 1 - TurnDrag * step);
    if (Frozen & Freeze::Turn)
    {
        const btMatrix3x3& axes = m_body->getWorldTransform().getBasis();
        turning = axes * (axes.transpose() * turning * FreeAxes(Frozen, Freeze::TurnX, Freeze::TurnY, Freeze::TurnZ));
    }
    m_body->setLinearVelocity(velocity);
    m_body->setAngularVelocity(turning);
    if (Falls)   // also while asleep, since this step may wake it
        m_body->applyCentralForce({0, -gravity * Mass, 0});
    m_velocityBefore = FromBullet(velocity);
}

/// Neither a wall nor a kinematic body yields, so what one presses against the other would be shot away. Without such
/// contacts, things fall faster than this limit.
void RigidBody::LimitPush()
{
    constexpr float highestPush = 16;   // metres a second, as fast as cars drive
    const float limit = std::max(Length(m_velocityBefore), highestPush);
    const btVector3 velocity = m_body->getLinearVelocity();
    const Simulation& simulation = PhysicsWorld::Current().TheSimulation();
    if (velocity.length2() > limit * limit && (simulation.IsScraping(*this) || simulation.IsPushed(*this)))
        m_body->setLinearVelocity(velocity.normalized() * limit);
}

/// A car that a kinematic body presses against a wall or another car would escape upwards, or tumble and jump off the
/// ground. So only the road below its wheels lifts it faster than this limit.
void RigidBody::LimitLift()
{
    constexpr float highestLift = 2;   // metres a second
    constexpr float fastestTumble = 6;   // radians a second
    constexpr float steepestRoad = 0.85f;   // the normal's y component
    if (m_wheels.empty() || !PhysicsWorld::Current().TheSimulation().IsPushed(*this))
        return;
    float lift = std::max(m_velocityBefore.y, highestLift);
    Hit ground;
    for (const PhysicsWheel* wheel : m_wheels)
        if (wheel->OnGround(&ground) && ground.Normal.y > steepestRoad)
            lift = std::max(lift, OnPlane(m_velocityBefore, ground.Normal).y);
    const Vec3 velocity = Velocity();
    SetVelocity({velocity.x, std::min(velocity.y, lift), velocity.z});
    SetAngularVelocity(Limited(AngularVelocity(), fastestTumble));
}

void RigidBody::AfterSolving()
{
    if (m_appliedKinematic)
    {
        m_velocityBefore = Velocity();
        return;
    }
    if (!m_body->isActive())
    {
        m_previousPose = m_pose;
        return;
    }
    LimitPush();
    LimitLift();
    if (Continuous)
        StopAtWalls();
    StayAboveGround();
    const btTransform& place = m_body->getWorldTransform();
    Rotation turn = FromBullet(place.getRotation());
    m_previousPose = m_pose;
    Show({FromBullet(place.getOrigin()) - turn * m_centre, turn});
    m_pose = m_shown;
    m_moves = m_shownMoves;
    PhysicsWorld::Current().TheSimulation().updateSingleAabb(m_body.get());
}

bool RigidBody::Meets(const Collider& other) const
{
    return std::ranges::any_of(m_colliders, [&](const Collider* own) { return Simulation::Meet(*own, other); });
}

/// Cars that don't yield press a car between them with more force than the ground has, and below the ground nothing
/// would bring it up again. So its middle stays above.
void RigidBody::StayAboveGround()
{
    constexpr float lowest = 0.45f;   // of its thickness; at half of it, a car lies on its belly
    Simulation& simulation = PhysicsWorld::Current().TheSimulation();
    if (m_wheels.empty() || !simulation.IsPushed(*this))
        return;
    const auto [middle, thickness] = OutlineOf(*m_shape);
    btTransform place = m_body->getWorldTransform();
    const btVector3 from = ToBullet(m_pose.position, m_pose.turn) * (ToBullet(m_centre) + middle);
    const btVector3 to = place * middle - btVector3(0, lowest * thickness, 0);
    Simulation::Cast cast;
    for (const Simulation::Candidate& ground : simulation.OnWay(from, to, 0, {Layers::All, Triggers::Ignore, this}))
        if (Simulation::Cast hit = cast; !ground.collider->Body() && Meets(*ground.collider) &&
            Simulation::CastRay(ground, from, to, hit) && hit.normal.y() >= Simulation::steepestGround)
            cast = hit;   // a wall before it doesn't count
    if (cast.fraction == 1)
        return;
    place.getOrigin() += btVector3(0, cast.normal.dot(cast.point - to) / cast.normal.y(), 0);
    m_body->setCenterOfMassTransform(place);
}

/// Continuous collision detection: a body that moved further than its thickness in one step is put back to where it met
/// a wall.
void RigidBody::StopAtWalls()
{
    const auto [middle, thickness] = OutlineOf(*m_shape);
    btTransform place = m_body->getWorldTransform();
    btVector3 from = ToBullet(m_pose.position, m_pose.turn) * (ToBullet(m_centre) + middle);
    btVector3 to = place * middle;
    if (from.distance2(to) < thickness * thickness / 4)
        return;

    Simulation& simulation = PhysicsWorld::Current().TheSimulation();
    float radius = thickness / 4;
    Simulation::Cast cast;
    for (const Simulation::Candidate& wall : simulation.OnWay(from, to, radius, {Layers::All, Triggers::Ignore, this}))
        if (Meets(*wall.collider))
            Simulation::CastSphere(wall, from, to, radius, cast);
    if (cast.fraction < 1)
        m_body->setCenterOfMassTransform(
            btTransform(place.getBasis(), place.getOrigin() - (to - from) * (1 - cast.fraction)));
}
}
