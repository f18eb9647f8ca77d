/*
 * Drives a car from the two input axes in the physics step, and shows its wheels, dust and engine
 * sound in the frame step. Only a car for which IsMine holds reads the keys; the others are
 * kinematic and run just the frame part. StepStart has to come first, since it finds the body and
 * the wheels that the other steps use.
 */
#include "game/devtools/drive/DriveCar.h"

#include "engine/audio/SoundSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DriveCar)

void DriveCar::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("torque", m_torque)("topSpeed", m_topSpeed)("turnRate", m_turnRate)("dust", m_dust);
}

void DriveCar::StepStart()
{
    m_view = Here().Get<SharedView>();
    m_body = Here().Get<RigidBody>();
    m_engine = Here().Get<SoundSource>();
    if (m_engine)
        m_engine->Play();
    m_body->Kinematic = !IsMine();
    m_body->Interpolated = IsMine();
    // Wheels in front of the car's origin, with a local z above 0, count as steering, which only
    // ShowWheels uses.
    for (const Ref<PhysicsWheel>& wheel : Here().AllBelow<PhysicsWheel>(Inactive::Include))
        m_wheels.push_back({wheel, Here().ToLocal(wheel->Here().Position()).z > 0});
}

// A car without a view, or with view id 0, belongs to no room member and so can be driven here.
bool DriveCar::IsMine() const { return !m_view || m_view->Id() == 0 || m_view->IsMine(); }

float DriveCar::Speed() const { return m_body ? Dot(m_body->Velocity(), Here().Forward()) : 0; }

void DriveCar::StepPhysics()
{
    if (!IsMine())
        return;
    float throttle = InputPlayer::Get().Axis("Vertical");
    float speed = Speed();
    // Throttle -1 at 8 m/s gives -8, so the car brakes; once it is no faster than 0.5 m/s the
    // motor may pull the other way.
    bool isAgainst = throttle * speed < 0 && std::abs(speed) > 0.5f;
    // Backwards the limit is 0.4 of the top speed, 6.4 m/s for 16.
    bool isFast = std::abs(speed) > m_topSpeed * (throttle < 0 ? 0.4f : 1);
    int onGround = 0;
    for (const Wheel& wheel : m_wheels)
    {
        wheel.physics->MotorTorque = isAgainst || isFast ? 0 : throttle * m_torque;
        // With a torque of 600 this brakes with 1200 against the motion, 150 when no key is held,
        // and 0 while driving.
        wheel.physics->BrakeTorque = isAgainst ? m_torque * 2 : throttle == 0 ? m_torque * 0.25f : 0;
        onGround += wheel.physics->OnGround();
    }

    // No wheel steers: the body turns, and the wheels' grip makes it go where it points.
    m_steering = StepTowards(m_steering, InputPlayer::Get().Axis("Horizontal"), Clock::FixedStep() * 5);
    if (onGround < 2)
        return;
    // The rate grows with speed up to 6 m/s: at 3 m/s and full steering it is 55 of 110 degrees a
    // second. It is 0 at a standstill and changes sign in reverse.
    float rate = m_turnRate * toRadians * m_steering * Limit(speed / 6, -1.f, 1.f);
    Vec3 up = Here().Up();
    Vec3 turning = m_body->AngularVelocity();
    // Only the part of the spin about the car's up axis is replaced, so pitching and rolling go
    // on: with 0.5 there and a rate of 1.2, it adds 0.7.
    m_body->SetAngularVelocity(turning + up * (rate - Dot(turning, up)));
}

void DriveCar::StepFrame()
{
    ShowWheels();
    ShowDust();
    SoundEngine();
}

void DriveCar::ShowWheels()
{
    constexpr float fullLock = 28;
    for (const Wheel& wheel : m_wheels)
    {
        Vec3 position;
        Rotation turn;
        wheel.physics->Pose(position, turn);
        if (wheel.steers)
            turn = Rotation::About(Here().Up(), m_steering * fullLock) * turn;
        wheel.physics->Here().SetPose(position, turn);
    }
}

void DriveCar::ShowDust()
{
    bool isOnGround = std::ranges::any_of(m_wheels, [](const Wheel& wheel) { return wheel.physics->OnGround(); });
    bool raisesDust = isOnGround && std::abs(Speed()) > 3;
    for (const Ref<Particles>& dust : m_dust)
        raisesDust ? dust->Play() : dust->Stop();
}

void DriveCar::SoundEngine()
{
    // The pitch is 0.7 at a standstill and 1.7 at top speed, forwards or backwards.
    if (m_engine)
        m_engine->Pitch = 0.7f + std::abs(Speed()) / m_topSpeed;
}
}
