/*
 * Drives the car in each physics step: MovePlayer checks the ground, reads the axes, works out the
 * turn and the drive value, and applies both only while the car is on the ground. The car moves
 * either by torque on wheel colliders or, with simplified wheels, by setting the body's velocity
 * directly; in both cases the turn is set as an angular velocity. Drive leaves behind the slope
 * factor that DriveValue uses in the next step. A car that lies still off the ground starts a
 * timed check that finally sets it upright.
 */
#include "game/vehicles/control/TankControllerVN.h"

#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/fx/ISkidmarksPoint.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/parts/TransmissionController.h"

using namespace engine;

namespace KV
{
namespace
{
// Zero counts as positive. Where a resting axis matters, DirectionOf is used instead.
int SignOf(float value) { return value < 0 ? -1 : 1; }
}

void TankControllerVN::MovePlayer()
{
    if (m_mainData->BattleEnded())
        return StandStill();
    CheckOnGround();
    ReadAxes();

    // The turn value is applied as an angular velocity in radians a second.
    const float maxTurn = MaxVelocityRotate() * Clock::FixedStep();
    const bool byJoystick = SteersByJoystick();
    const float turn = byJoystick ? JoystickTurn() : 0;
    m_currentAcceleration = DriveValue();
    // The joystick's turn is the remaining angle, so with a limit of 2 an angle of 30 gives 2 and
    // an angle of 1 gives 1: the turn fades out near the wanted heading. In the air nothing is
    // applied.
    if (m_onGround)
        Drive(byJoystick ? Limit(turn, -maxTurn, maxTurn) : XAxisAcceleration() * maxTurn);

    // The transmission gets the turn before the limit, and 0 when the car is steered by keys.
    if (m_transmission)
        m_transmission->Receive(turn);
    // The extra pull is scaled by the body's drag and, as an acceleration, doesn't depend on its
    // mass.
    if (m_gravity > 0)
        RigidBody().AddForce(-Vec3::Up * m_gravity * RigidBody().Drag, Push::Acceleration);

    constexpr float stuckSpeed = 0.05f;
    // The speed check leaves out cars in mid-jump, and the last condition keeps a new check from
    // starting in every step.
    if (!m_onGround && Length(Velocity()) <= stuckSpeed && !m_stuckCheck.IsRunning())
        m_stuckCheck = RunRoutine(CheckStuckTime());
    ShowMovement(turn);
}

/// Also ends the dust and the driving noise.
void TankControllerVN::StandStill()
{
    BlockAllMoves();
    m_currentAcceleration = 0;
    Settings()[Setting::MovingSpeed]->SetCurrent(0);
    ShowMovement(0);
}

// MoveWheels reads the first wheel without a check, so the list must not be empty there.
bool TankControllerVN::HasRealWheels() const { return m_realWheels && !UnitOptions().wheelColliders.empty(); }

/// Without wheel colliders the contacts with the terrain decide.
void TankControllerVN::CheckOnGround()
{
    if (!HasRealWheels())
        return;
    // One touching wheel is enough for the car, but each skidmark point follows its own wheel.
    m_onGround = std::ranges::any_of(UnitOptions().wheelColliders, [](const auto& wheel) { return wheel->OnGround(); });
    for (const auto& [wheel, point] : SkidmarksDictionary())
        point->SetGround(wheel->OnGround());
}

// Steering

/// With simplified wheels the axes are eased, and their changes rock the body.
void TankControllerVN::ReadAxes()
{
    if (m_realWheels)
    {
        m_xAxisAcceleration = XAxisControl();
        m_yAxisAcceleration = YAxisControl();
        return;
    }
    const KV::UnitOptions& options = UnitOptions();
    // Both announcements come before the easing: AnnounceThrottle needs the old eased value to
    // tell which way the car was being driven.
    AnnounceThrottle(YAxisControl());
    AnnounceSteering(XAxisControl());
    m_yAxisAcceleration =
        Accelerate(m_yAxisAcceleration, YAxisControl(), options.yAxisAccelerationStep, options.yAxisInertion);
    m_xAxisAcceleration =
        Accelerate(m_xAxisAcceleration, XAxisControl(), options.xAxisAccelerationStep, options.xAxisInertion);
}

float TankControllerVN::Accelerate(float oldValue, float newValue, float step, float inertionRatio) const
{
    // A reversal, such as 0.5 to -1, uses the factor for changing direction; a weaker input, such
    // as 0.8 to 0.3, uses the inertion ratio; a stronger one takes the full step. With a step of 2
    // and a frame of 0.02 seconds the value moves by 0.04.
    if (oldValue * newValue < 0)
        step *= UnitOptions().yAxisChangingDirectionInertion;
    else if (std::abs(newValue) < std::abs(oldValue))
        step *= inertionRatio;
    return StepTowards(oldValue, newValue, step * Time().FrameTime());
}

/// -1, 0 or 1. A stick that hardly moves has no direction.
int TankControllerVN::DirectionOf(float axis) { return std::abs(axis) > DEAD_ZONE ? SignOf(axis) : 0; }

void TankControllerVN::AnnounceSteering(float value)
{
    // The exchange stands first so that the old value is updated in every call, even if nothing is
    // sent. A change from one strength to another in the same direction isn't announced.
    if (DirectionOf(std::exchange(m_oldXAxis, value)) != DirectionOf(value) &&
        Settings()[Setting::Accelerate]->Max() > 0)
        Event(Message::SteerStateChange, {DirectionOf(value), Settings()[Setting::MovingSpeed]->Percent()});
}

void TankControllerVN::AnnounceThrottle(float value)
{
    if (DirectionOf(std::exchange(m_oldYAxis, value)) == DirectionOf(value) ||
        Settings()[Setting::Accelerate]->Max() <= 0)
        return;
    const bool isBraking = DirectionOf(value) == 0;
    // Braking reports the direction opposite to the drive: a release at an eased value of 0.8
    // sends -1 and true.
    Event(Message::MoveStateChange, {isBraking ? -SignOf(m_yAxisAcceleration) : DirectionOf(value), isBraking});
}

bool TankControllerVN::SteersByJoystick() const
{
    return IsBot() || (m_input->IsMobile() && !UnitOptions().isKeyboardControl);
}

/// Returns the angle in degrees from the car's heading to the wanted one. A bot's stick is read in world space, the
/// player's relative to the camera. A released stick keeps the last wanted heading, under cruise control the present
/// one.
float TankControllerVN::JoystickTurn()
{
    const Vec3 heading = HorizontalDirection(Transform()->Forward());
    const float cameraTurn = IsMine() && m_mainCamera
        ? AngleAbout(Vec3::Forward, HorizontalDirection(m_mainCamera->Camera().Here().Forward()), Vec3::Up)
        : 0;
    const Vec3 stick{XAxisAcceleration(), 0, CruiseControl() ? ThrottleAxis() : YAxisAcceleration()};
    // The direction is stored as the stick gives it, and the camera's turn is added at the end.
    // Under cruise control the heading is therefore turned back by the camera's angle first, which
    // makes the result 0 and keeps the car straight.
    if (Length(stick) > DEAD_ZONE)
        m_needDirection = stick;
    else if (CruiseControl())
        m_needDirection = Rotation::About(Vec3::Up, -cameraTurn) * heading;
    // With camera and car both at 90 degrees and the stick pushed forwards, the angle is -90 and
    // the sum 0: straight on. The sum can leave the half circle, so it is wrapped: 260 becomes
    // -100.
    return AngleDifference(0, AngleAbout(heading, m_needDirection, Vec3::Up) + cameraTurn);
}

// The drive

/// The drive value creeps up to its maximum, faster uphill.
float TankControllerVN::DriveValue()
{
    constexpr float risePerSecond = 0.05f;
    Clamper& drive = *Settings()[Setting::Accelerate];
    // On level ground the factor is 1 and the value rises by 0.05 a second; at 0.5 it rises by
    // 0.1. The lower limit prevents a division by zero and caps the rise at 0.5 a second.
    float rise = Clock::FixedStep() * risePerSecond / Limit(m_verticalKoefficient, 0.1f, 1.f);
    drive.SetCurrent(std::min(drive.Current() + rise, drive.Max()));
    return drive.Current();
}

void TankControllerVN::Drive(float turnRate)
{
    constexpr float creep = 0.1f;   // a car that turns on the spot still moves a little
    // This doesn't build up, since MovePlayer sets the acceleration anew before each call.
    if (std::abs(turnRate) > creep && std::abs(m_currentAcceleration) < DEAD_ZONE)
        m_currentAcceleration = creep;

    const SceneObject& root = *Transform();
    const float forward = std::abs(m_currentAcceleration) > DEAD_ZONE ? m_currentAcceleration : 0;
    const Vec3 required = root.DirectionToWorld({0, LocalVelocity().y, forward});
    // A climb of 30 degrees without vertical speed gives 0.5, level ground 1. Downhill the value
    // would pass 1 and is cut.
    m_verticalKoefficient = Limit01(1 - Normalised(required).y);
    if (HasRealWheels())
        MoveWheels();
    else
        RigidBody().SetVelocity({required.x * m_verticalKoefficient, Velocity().y, required.z * m_verticalKoefficient});

    const bool isBacking = Settings()[Setting::MovingSpeed]->Current() < -1;
    // Only the yaw is replaced; pitch and roll stay with the physics.
    Vec3 turning = LocalAngularVelocity();
    // When the car backs faster than 1, BackInverse() decides whether the steering is mirrored.
    turning.y = isBacking && BackInverse() ? -turnRate : turnRate;
    RigidBody().SetAngularVelocity(root.DirectionToWorld(turning));
}

/// The top speed is held by cutting the motor and braking.
void TankControllerVN::MoveWheels()
{
    constexpr float leastDrive = 0.1f;
    constexpr float torquePerDrive = 50;
    constexpr float brakeTorque = 3500;
    constexpr float brakingRpm = 150;

    Clamper& movingSpeed = *Settings()[Setting::MovingSpeed];
    const float speed = LocalVelocity().z;
    movingSpeed.SetCurrent(speed);

    const bool isDriven = std::abs(m_currentAcceleration) > leastDrive;
    const bool followsDrive = isDriven && SignOf(m_currentAcceleration) == SignOf(speed);
    // The timer is refilled while the car rolls the way it is driven and runs down otherwise, so a
    // slowly coasting car brakes only after the delay.
    m_brakeTimer = followsDrive ? BRAKE_DELAY : m_brakeTimer - Clock::FixedStep();

    const std::vector<Ref<PhysicsWheel>>& wheels = UnitOptions().wheelColliders;
    const bool hasEngine = Settings()[Setting::Accelerate]->Max() > 0;
    const bool drives = isDriven && hasEngine && std::abs(speed) < movingSpeed.Max();
    // Motor and brake never work together. At top speed the motor is cut, and a first wheel above
    // 150 rpm brakes at once without waiting for the timer; so does a car with no engine power.
    const bool brakes = !drives && (std::abs(wheels.front()->Rpm()) > brakingRpm || !hasEngine || m_brakeTimer <= 0);
    for (const Ref<PhysicsWheel>& wheel : wheels)
    {
        wheel->MotorTorque = drives ? m_currentAcceleration * torquePerDrive : 0;
        wheel->BrakeTorque = brakes ? brakeTorque : 0;
    }
}

/// Rescues a car that lies on its roof or its side: it is set upright and dropped.
Routine TankControllerVN::CheckStuckTime()
{
    for (float timer = 0; timer < UnitOptions().stuckTimer; timer += Time().FrameTime())
    {
        // Touching the ground at any time during the wait calls off the rescue.
        if (m_onGround)
            co_return;
        co_await NextFrame();
    }
    SceneObject& root = *Transform();
    // Only the yaw is kept, so the car faces the same way as before.
    root.SetPose(root.Position() + Vec3::Up * UnitOptions().dropHeight, Rotation::About(Vec3::Up, root.Angles().y));
}
}
