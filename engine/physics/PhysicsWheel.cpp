/*
 * Simulates wheels as rays cast down from a body instead of shapes that roll. In each step
 * DriveBody takes all wheels of a body together: FindGround casts the rays, Drive adds the spring
 * and motor forces and sums up the grip, Hold applies brakes and side friction from these sums,
 * and Roll turns the wheels. The order matters, since Drive needs the ground contacts and Hold has
 * to count the forces that Drive added. A wheel takes part while it is in the body's m_wheels,
 * from StepActivate to StepDeactivate.
 */
#include "engine/physics/PhysicsWheel.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Simulation.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(PhysicsWheel)

void PhysicsWheel::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("center", Centre)("radius", Radius)("travel", Travel)("spring", Spring)("damper", Damper);
    fields("forwardGrip", ForwardGrip)("sideGrip", SideGrip)("scrapingGrip", ScrapingGrip);
    fields("tiltDamping", TiltDamping)("wheelMass", WheelMass);
}

void PhysicsWheel::StepCreate()
{
    m_body = Here().GetAbove<RigidBody>();
    if (!m_body)
        return;
    const SceneObject& above = m_body->Here();
    // Place and facing are stored relative to the body, so that the physics can work from the
    // body's pose alone. The offset is later only rotated and not scaled.
    m_place = above.DirectionToLocal(Here().ToWorld(Centre) - above.Position());
    m_facing = above.Turn().Inverse() * Here().Turn();
}

void PhysicsWheel::StepActivate()
{
    if (m_body)
        m_body->m_wheels.push_back(this);
}

void PhysicsWheel::StepDeactivate()
{
    if (m_body)
        std::erase(m_body->m_wheels, this);
    // An inactive wheel is no longer updated, so it would go on reporting its last ground and
    // speed.
    m_ground = {};
    m_turnSpeed = 0;
}

bool PhysicsWheel::OnGround(Hit* hit) const
{
    if (hit)
        *hit = m_ground;
    return bool(m_ground.What);
}

// From radians per second: 10 give about 95.5 turns per minute.
float PhysicsWheel::Rpm() const { return m_turnSpeed * 60 / (2 * pi); }

void PhysicsWheel::Pose(Vec3& position, Rotation& turn) const
{
    if (!m_body)
        return;
    const SceneObject& above = m_body->Here();
    turn = above.Turn() * m_facing;
    position = above.Position() + above.Turn() * m_place - turn * Vec3::Up * m_hang;
    // The rolling angle comes last, because the position above needs the up direction of the wheel
    // before it rolls.
    turn = turn * Rotation::About(Vec3::Right, m_angle);
}

// Physics

namespace
{
Hit NearestGround(std::span<const Simulation::Candidate> candidates, Vec3 from, Vec3 down, float length, int layer)
{
    btVector3 start = ToBullet(from);
    btVector3 end = ToBullet(from + down * length);
    Simulation::Cast cast;
    Hit ground;
    // The candidates are shared by wheels that may be on different layers, so each wheel's layer
    // is tested here.
    for (const Simulation::Candidate& candidate : candidates)
        if (Layers::Touch(layer, candidate.collider->Here().Layer) && Simulation::CastRay(candidate, start, end, cast))
            ground = {FromBullet(cast.point), FromBullet(cast.normal), cast.fraction * length, *candidate.collider};
    return ground;
}
}

/// The ground contact of all wheels of a body, summed up.
struct PhysicsWheel::Footing
{
    Vec3 normal, forward;   // sums over the wheels
    float brake = 0;   // the maximum braking force, in newtons
    float side = 0;
    float tiltDamping = 0;
};

void PhysicsWheel::DriveBody(RigidBody& body, float step)
{
    if (body.m_wheels.empty())
        return;
    FindGround(body);
    constexpr float skidTime = 0.3f;   // a car that scrapes along a wall touches it only now and then
    const bool isScraping = PhysicsWorld::Current().TheSimulation().IsScraping(body);
    // With steps of 0.02 s, one touch keeps the scraping grip for about 15 steps.
    for (PhysicsWheel* wheel : body.m_wheels)
        wheel->m_skidTime = isScraping ? skidTime : wheel->m_skidTime - step;
    Footing footing;
    // A kinematic body gets no wheel forces, but its wheels still roll.
    for (PhysicsWheel* wheel : body.m_wheels)
        if (wheel->OnGround() && !body.Kinematic)
            wheel->Drive(body, footing);
    // The sum stays zero when no wheel carries load, and Hold would have no directions to work
    // with.
    if (footing.normal != Vec3::Zero)
        Hold(body, footing, step);
    if (footing.tiltDamping > 0)
    {
        // Takes out the turning about the body's up axis, so that steering isn't damped. A total
        // of 20 at steps of 0.02 s removes 40 percent of the tilting, and the limit of 1 keeps it
        // from reversing.
        Vec3 tilting = OnPlane(body.AngularVelocity(), body.m_pose.turn * Vec3::Up);
        body.SetAngularVelocity(body.AngularVelocity() - tilting * Limit01(footing.tiltDamping * step));
    }
    for (PhysicsWheel* wheel : body.m_wheels)
        wheel->Roll(body, step);
}

void PhysicsWheel::FindGround(RigidBody& body)
{
    Bounds way;
    for (PhysicsWheel* wheel : body.m_wheels)
    {
        wheel->m_up = body.m_pose.turn * (wheel->m_facing * Vec3::Up);
        wheel->m_centre = body.m_pose.position + body.m_pose.turn * wheel->m_place;
        Bounds ray = Bounds{wheel->m_centre, wheel->m_centre}.With(wheel->m_centre - wheel->m_up * wheel->Reach());
        // A single box around all rays lets one search of the simulation serve every wheel.
        way = wheel == body.m_wheels[0] ? ray : way.With(ray);
    }
    Simulation& simulation = PhysicsWorld::Current().TheSimulation();
    auto candidates = simulation.Near(ToBullet(way.Min), ToBullet(way.Max), {Layers::All, Triggers::Ignore, &body});
    for (PhysicsWheel* wheel : body.m_wheels)
    {
        wheel->m_ground = NearestGround(candidates, wheel->m_centre, -wheel->m_up, wheel->Reach(), wheel->Here().Layer);
        // How far the wheel hangs below its highest place: with radius 0.35 and travel 0.2, ground
        // at 0.45 gives 0.1. In the air the spring is fully extended.
        wheel->m_hang =
            wheel->OnGround() ? Limit(wheel->m_ground.Distance - wheel->Radius, 0.f, wheel->Travel) : wheel->Travel;
    }
}

/// The spring lifts the body, the motor drives it.
void PhysicsWheel::Drive(RigidBody& body, Footing& footing)
{
    footing.tiltDamping += TiltDamping;
    // With a spring of 40000 compressed by 0.1, the load is 4000; a body rising at 0.5 with a
    // damper of 2000 reduces it to 3000.
    float load = Spring * (Travel - m_hang) - Damper * Dot(body.VelocityAt(m_centre), m_up);
    // The spring can push but not pull the body down. The tilt damping has been counted by then,
    // so it acts without load too.
    if (load <= 0)
        return;
    Vec3 forward = Normalised(OnPlane(body.m_pose.turn * (m_facing * Vec3::Forward), m_ground.Normal));
    float grip = ForwardGrip * load;
    float drive = Limit(MotorTorque / Radius, -grip, grip);
    // The load acts at the wheel and can tilt the body, while the motor's force has no such point
    // and doesn't lift its nose.
    body.AddForceAt(m_up * load, m_centre);
    body.AddForce(forward * drive);
    footing.normal += m_ground.Normal;
    footing.forward += forward;
    // Brake and motor share the grip: if 3000 is available and the motor uses 1000, at most 2000
    // is left for braking.
    footing.brake += std::min(BrakeTorque / Radius, grip - std::abs(drive));
    footing.side += (m_skidTime > 0 ? ScrapingGrip : SideGrip) * load;
}

/// Applies brake and tyre friction, limited so that they never reverse the velocity. They act at the centre of mass, so
/// they neither roll the body nor undo the steering.
void PhysicsWheel::Hold(RigidBody& body, const Footing& footing, float step)
{
    Vec3 forward = Normalised(footing.forward);
    Vec3 right = Cross(Normalised(footing.normal), forward);
    // Bullet has yet to turn the gathered forces into velocity, so their effect over this step is
    // added in advance. Otherwise the brakes would stop only the present motion, and those forces
    // would set the body moving again.
    Vec3 momentum = body.Velocity() * body.Mass + FromBullet(body.m_body->getTotalForce()) * step;
    float brake = footing.brake * step;
    float side = footing.side * step;
    // A brake of 2000 for 0.02 s can take away 40: a momentum of 500 drops to 460, and one of 10
    // is stopped exactly.
    body.AddForce(forward * -Limit(Dot(momentum, forward), -brake, brake), Push::Impulse);
    body.AddForce(right * -Limit(Dot(momentum, right), -side, side), Push::Impulse);
}

void PhysicsWheel::Roll(const RigidBody& body, float step)
{
    // On the ground the wheel rolls without slipping: 10 metres per second at radius 0.5 are 20
    // radians per second.
    if (OnGround())
        m_turnSpeed = Dot(body.Velocity(), body.m_pose.turn * (m_facing * Vec3::Forward)) / Radius;
    else
    {
        // The inertia of a solid disc: mass 20 and radius 0.3 give 0.9.
        float inertia = WheelMass * Radius * Radius / 2;
        // The motor acts first, then the brake pulls the speed towards 0 without passing it.
        m_turnSpeed = StepTowards(m_turnSpeed + MotorTorque / inertia * step, 0, BrakeTorque / inertia * step);
    }
    // Kept within one turn, since a float that grew for long would lose the small steps.
    m_angle = Repeat(m_angle + m_turnSpeed * step * toDegrees, 360);
}
}
