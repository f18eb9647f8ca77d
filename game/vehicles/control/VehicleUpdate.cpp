/*
 * Turns input, frames and battle events into what a vehicle does. Reaction receives messages and
 * mostly stores them as state, such as the axes, the fire button and cruise control, for the
 * updates to use. StepFrame handles turret, reloading and aiming, while StepPhysics handles
 * motion. In both, the client that simulates the vehicle does the full work and the others a
 * reduced part. The jump and the water countdown are routines that run over many frames, each
 * guarded by a flag, and effects go out through the looks object.
 */
#include "game/vehicles/control/VehicleController.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Input

void VehicleController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Button:
        return OnButton(parameters);
    case Message::Axis:
        return OnAxis(parameters);
    case Message::SettingsChanged:
        // The bool is taken only when the message is about this setting, as other settings arrive
        // with the same message.
        if (PickByValue<GameSettingsParameter>(parameters) == GameSettingsParameter::BackingReverse)
            m_backInverse = PickByValue<bool>(parameters);
        return;
    case Message::PrepareToEndBattle:
        // Marking the vehicle destroyed stops the work of StepFrame and StepPhysics before the
        // settings are filled anew.
        SetIsDestroyed(true);
        return InitSettings();
    case Message::HPChanged:
        return RelayHit(parameters);
    case Message::Death:
        // A death message may come without parameters; -1 then takes the place of the id.
        return Death(parameters.empty() ? -1 : PickByValue<int>(parameters));
    default:
        return;
    }
}

void VehicleController::OnButton(const Params& parameters)
{
    static constexpr std::pair<ButtonKey, int> slotKeys[] = {{ButtonKey::Slot_1, SlotId::FirstAmmunition},
        {ButtonKey::Slot_2, SlotId::SecondAmmunition}, {ButtonKey::Slot_3, SlotId::FirstConsumable},
        {ButtonKey::Slot_4, SlotId::SecondConsumable}, {ButtonKey::Slot_5, SlotId::ThirdConsumable}};

    const ButtonKey key = PickByValue<ButtonKey>(parameters);
    const ButtonMode mode = PickByValue<ButtonMode>(parameters);
    // Tracked before the return below, so a release is noticed even on a destroyed vehicle. Every
    // mode but Up counts as pressed.
    if (key == ButtonKey::Fire1)
        m_fireButtonPressed = mode != ButtonMode::Up;
    // The rest reacts to the press alone. Otherwise holding the key would keep switching cruise
    // control on and off.
    if (mode != ButtonMode::Down || IsDestroyed())
        return;
    if (key == ButtonKey::CruiseControl)
        SetCruiseControl(!m_cruiseControl);
    for (auto [slotKey, slot] : slotKeys)
        if (key == slotKey)
            ConsumableUse(slot);
}

void VehicleController::OnAxis(const Params& parameters)
{
    constexpr float endsCruiseControl = -0.9f;
    const Axis axis = PickByValue<Axis>(parameters);
    const float value = PickByValue<float>(parameters);
    if (axis == Axis::Horizontal)
        m_xAxis = value;
    else if (axis == Axis::Vertical)
        m_yAxis = value;
    else if (axis == Axis::Cam_X)
        m_rightStick.x = value;
    else if (axis == Axis::Cam_Y)
        m_rightStick.y = value;

    // Only pulling back almost fully ends cruise control: -0.95 does, -0.5 does not, nor does
    // exactly -0.9. Testing m_cruiseControl as well avoids sending the event again with every axis
    // message, since SetCruiseControl does not compare old and new state.
    if (axis == Axis::Vertical && value < endsCruiseControl && m_cruiseControl)
        SetCruiseControl(false);
    // Every axis is passed on, including those stored above.
    Tell(*AimingBehaviour(), Message::Axis, parameters);
}

void VehicleController::SetCruiseControl(bool isOn)
{
    m_cruiseControl = isOn;
    Event(Message::CruiseControleStateChanged, {isOn});
}

/// The interface subscribes to the own vehicle only, so the hits of all others are handed to it directly.
void VehicleController::RelayHit(const Params& change)
{
    const Vec3 point;   // not known here
    // The delta and the attacker are both ints, so they can only be told apart by name. The others
    // are picked by their type.
    Params hit{this, PickByName<Message::HPChanged, int>(change, "delta"),
        PickByName<Message::HPChanged, int>(change, "attackerId"), point, PickByValue<Clamper>(change),
        PickByValue<bool>(change), PickByValue<float>(change)};
    if (!IsMine())
        Tell(*m_ui, Message::Hit, hit);
    Event(Message::Hit, hit);
}

// The frame and the physics step

void VehicleController::StepFrame()
{
    // NormalUpdate uses the main weapon without checking it, so nothing runs until there is one.
    if (m_mainWeapon && !IsDestroyed() && !m_mainData->BattleEnded())
        NormalUpdate();
}

void VehicleController::NormalUpdate()
{
    const float deltaTime = Time().RealFrameTime();
    if (IsSimulated())
    {
        // The target comes first so that the rotations below work towards this frame's point. Of
        // the simulated vehicles only bots have their turret turned here; the cannon moves for all
        // of them.
        TurretController()->SetTargetPoint(TargetPosition());
        if (IsBot())
            TurretController()->TurretRotation(deltaTime);
        TurretController()->CannonRotation(deltaTime);
    }
    // Runs for copies as well, so their reloading progresses on every client.
    m_mainWeapon->UpdateReloadingProgress(deltaTime);
    if (IsMine())
        BurstControl();
    // Comes after the turning, so aiming works with the turret's new direction.
    if (IsSimulated())
        UpdateAiming();
}

void VehicleController::StepPhysics()
{
    // Before the return and before any motion, so the memory holds the last two steps even while
    // the vehicle may not drive.
    StoreVelocity();
    // Stricter than StepFrame, which only stops once the battle has ended: driving needs the
    // battle to be on.
    if (!m_mainWeapon || IsDestroyed() || !m_battleController->BattleIsOn())
        return;
    if (IsSimulated())
        MinePhysicsUpdate();
    else
        NotMinePhysicsUpdate();
    // Last, so the obstacles follow the position after this step's update. Copies move theirs too.
    MoveObstacles();
}

// Battle events

void VehicleController::OnBattleStart(EventId, const EventInfo&)
{
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Respawn, true, true});
}

void VehicleController::OnDisconnect(EventId, const EventInfo&)
{
    m_stopFire = true;
    BlockAllMoves();
}

void VehicleController::BlockAllMoves()
{
    // Motor and brake are both cleared, so no torque from the last input is left on the wheels.
    for (const Ref<PhysicsWheel>& wheel : UnitOptions().wheelColliders)
        wheel->MotorTorque = wheel->BrakeTorque = 0;
    if (const Ref<engine::RigidBody>& body = UnitOptions().rigidbody)
    {
        // The speed is cleared before freezing, so none is left over if the body is released
        // later.
        body->SetVelocity(Vec3::Zero);
        body->Frozen = Freeze::All;
    }
}

/// Other consequences of a buff than its own.
void VehicleController::OnBuffStarted(Ref<UnitsDB::IBuff> buff)
{
    constexpr int buffThatEndsCruiseControl = 100;
    if (buff->Id() == buffThatEndsCruiseControl)
        SetCruiseControl(false);
    m_consumables.EndBlockedBy(buff);
}

// Ramps and deep water

Routine VehicleController::SpringboardJump(float jumpDistance, float force, float jumpTime)
{
    // The exchange tests and sets the flag in one go, so touching the ramp again during a jump
    // starts no second one.
    if (std::exchange(m_proceedJump, true))
        co_return;
    const Vec3 start = Position();
    RigidBody().Frozen = Freeze::TurnX;
    RigidBody().AddForce(Transform()->Forward() * force, Push::Velocity);
    SendMessageToOnlySound(Message::EffectRequest, {EffectTarget::Engine, true, false});

    // Ends at whichever limit comes first. With a distance of 20 and a time of 2 seconds, a
    // vehicle at 15 units a second is done after about 1.3 seconds, while one that gets stuck is
    // released after 2.
    for (float flyTime = 0; Distance(Position(), start) < jumpDistance && flyTime < jumpTime;)
    {
        flyTime += Time().FrameTime();
        co_await NextFrame();
    }
    // Freeze and flag are undone only here, so the routine has to run to its end before another
    // jump can start.
    RigidBody().Frozen = Freeze::None;
    m_proceedJump = false;
}

void VehicleController::TriggerExit(Collider& collider)
{
    // Clears the flag that WaterRoutine checks each frame. Only the simulating client does so, and
    // only while the vehicle lives.
    if (IsSimulated() && !IsDestroyed() && collider.Here().Tag == "WaterDrown")
        m_inWater = false;
}

Routine VehicleController::WaterRoutine()
{
    constexpr int waterDebuff = 200;
    constexpr float secondsToDrown = 10;
    constexpr float graceSeconds = 0.5f;   // out of the water for less than this does not count as having left it

    if (!m_inWater)
        co_return;
    // The flag is not looked at during this second. A vehicle that leaves the water meanwhile
    // still gets the debuff, and loses it once the grace time has passed.
    co_await Seconds(1);
    m_buffDispatcher->AddBuff(*this, OwnerID(), waterDebuff, 0, false, false);

    float timeLeft = secondsToDrown;
    // Time in the water uses up timeLeft, time outside uses up grace, and going back in refills
    // grace. After 4 seconds in the water 6 are left; 0.3 seconds outside change nothing, but 0.5
    // end the loop with those 6 remaining.
    for (float grace = graceSeconds; timeLeft > 0 && grace > 0;)
    {
        co_await NextFrame();
        timeLeft -= m_inWater ? Time().FrameTime() : 0;
        grace = m_inWater ? graceSeconds : grace - Time().FrameTime();
    }
    // Time left means the vehicle got out. If the countdown ran out instead, the debuff stays on.
    if (timeLeft > 0)
        m_buffDispatcher->RemoveBuff(*this, waterDebuff);
}

// Looks and sounds

void VehicleController::SendMessageToFX(Message message, Params parameters)
{
    // The effects get a copy and the sounds the moved original, so the sounds must come second.
    SendMessageToOnlyFX(message, parameters);
    SendMessageToOnlySound(message, std::move(parameters));
}

void VehicleController::SendMessageToOnlyFX(Message message, Params parameters)
{
    m_looks.SendToEffects(message, parameters);
}

void VehicleController::SendMessageToOnlySound(Message message, Params parameters)
{
    m_looks.SendToSounds(message, parameters);
}
}
