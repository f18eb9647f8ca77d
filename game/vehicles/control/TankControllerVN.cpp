/*
 * Runs the arcade car, both when this client simulates it and when it is a copy of a car driven
 * elsewhere. Set-up gathers the wheels, transmission and skid mark points, chooses the collider
 * and subscribes to battle events. A simulated car uses its current velocities, while a copy
 * derives them from successive positions and turns in m_cloneMotion, so callers of Velocity need
 * not know which kind they have. ShowMovement turns the drive value and the speed into engine
 * states, skid marks, effects and sounds.
 */
#include "game/vehicles/control/TankControllerVN.h"

#include "engine/base/objects/Creatable.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/physics/BoxShape.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereShape.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/ISkidmarksPoint.h"
#include "game/interfaces/fx/SoundContinuousType.h"
#include "game/interfaces/fx/SoundRequestType.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ShellPoolManager.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/interfaces/vehicles/Wheel.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/parts/PhysicEffects.h"
#include "game/vehicles/parts/SuspensionController.h"
#include "game/vehicles/parts/TransmissionController.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TankControllerVN)

// Set-up

void TankControllerVN::StepCreate()
{
    TankController::StepCreate();
    m_needDirection = Here().Forward();
    // Gives the observed motion a starting place, so that its first difference is not measured
    // from the origin.
    m_cloneMotion.StartAt(Here().Position(), Here().Turn());
}

void TankControllerVN::InitComponents(bool force)
{
    TankController::InitComponents(force);
    KV::UnitOptions& options = UnitOptions();
    // A part that is set already is kept; only gaps are filled from the object tree.
    if (!options.suspensionController)
        options.suspensionController = Here().Get<SuspensionController>();
    if (options.wheelColliders.empty())
        options.wheelColliders = Here().AllBelow<PhysicsWheel>(Inactive::Skip);
    m_transmission = Here().Get<TransmissionControllerVN>();
    m_skidmarksPoints = Here().AllBelow<ISkidmarksPoint>(Inactive::Skip);
    // The points were just gathered anew, so the old pairs are dropped and SkidmarksDictionary
    // builds them again when next asked.
    m_skidmarksDictionary.clear();
    ChooseLowQualityCollider();
    InitWheels(true);
}

void TankControllerVN::SetUp()
{
    TankController::SetUp();
    if (m_transmission && IsBot())
        m_transmission->InitComponents();
    RigidBody().SetCentreOfMass(UnitOptions().CenterOfMass());
    // Only the player's own car gets the direction arrow. The load is asynchronous, so
    // m_moveHelper stays empty for a while and UpdateHelpers has to test it.
    if (IsMine())
        AssetBundleManager::LoadAssetAsync<Template>("battle/common", "MoveDirectionHelper")
            .Then(this, [this](Ref<Template> helper) { OnMoveHelperLoaded(helper); });
    if (UnitOptions().aimingHelper)
        UnitOptions().aimingHelper->SetActive(IsMine());

    // These three must match the calls in Unsubscribes; a handler that is missing there would stay
    // subscribed after the car has let go of the rest.
    Dispatcher::Subscribe(EventId::ShellHit, Bind<&TankControllerVN::OnShellHit>(this));
    Dispatcher::Subscribe(EventId::StartBurstFireWithPos, Bind<&TankControllerVN::OnStartBurstFire>(this));
    Dispatcher::Subscribe(EventId::RamAddForce, Bind<&TankControllerVN::OnRamAddForce>(this));
    m_battleController->ShellPoolManager().Preload(MainWeapon().PrimaryShellInfo().shellTemplateName);
}

void TankControllerVN::Unsubscribes()
{
    Dispatcher::Unsubscribe(EventId::ShellHit, Bind<&TankControllerVN::OnShellHit>(this));
    Dispatcher::Unsubscribe(EventId::StartBurstFireWithPos, Bind<&TankControllerVN::OnStartBurstFire>(this));
    Dispatcher::Unsubscribe(EventId::RamAddForce, Bind<&TankControllerVN::OnRamAddForce>(this));
    TankController::Unsubscribes();
}

// Chooses between driving on real wheels, without drag on the body, and sliding, where drag slows
// it. The sliding mode multiplies the settings in place, so a second call with false would
// multiply values that are already raised.
void TankControllerVN::InitWheels(bool realWheels)
{
    constexpr float slidingDrag = 2, slidingTurnFactor = 3, slidingDriveFactor = 2;
    m_realWheels = realWheels;
    RigidBody().Drag = realWheels ? 0 : slidingDrag;
    if (realWheels)
        return;
    Clamper& turnSpeed = *Settings()[Setting::TurnSpeed];
    Clamper& accelerate = *Settings()[Setting::Accelerate];
    turnSpeed.SetCurrent(turnSpeed.Current() * slidingTurnFactor);
    // The maximum grows with the current value, so the result still fits the range: 15 of at most
    // 20 becomes 30 of at most 40.
    accelerate.Set(accelerate.Min(), accelerate.Current() * slidingDriveFactor, accelerate.Max() * slidingDriveFactor);
}

// Switches two sets of parts in opposition. The gravity of 45, the bumper and the hull's box
// belong to the sliding mode, the physics wheels and PhysicEffects to the other. A part added to
// one set has to be switched off in the other, or both would act on the car at once.
void TankControllerVN::SwitchPhysics(bool enablePhysics)
{
    constexpr float slidingGravity = 45;
    SetGravity(enablePhysics ? 0 : slidingGravity);
    if (Ref<SceneObject> bumper = Here().Find("Body/Bumper"))
        bumper->SetActive(!enablePhysics);
    if (Ref<BoxShape> hull = Body() ? Body()->Get<BoxShape>() : nullptr)
        hull->SwitchOn(!enablePhysics);
    PhysicEffects& effects = Here().GetOrAdd<PhysicEffects>();
    effects.SetRigidbody(RigidBody());
    effects.SwitchOn(enablePhysics);

    for (const Ref<Wheel>& wheel : Here().AllBelow<Wheel>(Inactive::Skip))
    {
        PhysicsWheel& physics = wheel->Here().GetOrAdd<PhysicsWheel>();
        physics.SwitchOn(enablePhysics);
        if (Ref<SphereShape> tyre = wheel->Collider().As<SphereShape>())
        {
            // As a trigger the tyre no longer collides, which leaves the contact with the ground
            // to the physics wheel. That wheel takes its size from the tyre: a radius of 0.4 gives
            // a wheel of 0.4 whose centre is 0.2 up.
            tyre->SetTrigger(enablePhysics);
            physics.Radius = tyre->Radius();
            physics.Centre = {0, tyre->Radius() / 2, 0};
        }
    }
}

/// On a weak mobile device the bots that this client simulates use their coarse collider.
void TankControllerVN::ChooseLowQualityCollider()
{
    constexpr int fullEffectsQuality = 3;
    bool isWeakDevice = m_input->IsMobile() && m_options->EffectsQuality() < fullEffectsQuality;
    // This also switches the collider off, and the answer depends on IsSimulated, so it has to run
    // again when the master changes, as OnIamMaster does.
    if (Ref<SceneObject> coarse = Here().Find("Body/LowQualityCollider"))
        coarse->SetActive(isWeakDevice && IsBot() && IsSimulated());
}

void TankControllerVN::OnIamMaster(EventId id, const EventInfo& info)
{
    TankController::OnIamMaster(id, info);
    ChooseLowQualityCollider();
    InitWheels(true);
}

void TankControllerVN::Respawn(Vec3 position, Rotation rotation, bool restoreLife, bool firstTime)
{
    TankController::Respawn(position, rotation, restoreLife, firstTime);
    // Clears the drive axes, so that the input from before does not carry over into the new life.
    m_xAxisAcceleration = m_yAxisAcceleration = 0;
}

void TankControllerVN::Death(int attackerId)
{
    TankController::Death(attackerId);
    ChopSkidMarks();
}

// The frame

void TankControllerVN::NormalUpdate()
{
    // The turret makes up for this frame's turn of the body before the shot's angle is tested.
    if (IsMine())
    {
        TurnTurretToTarget();
        UpdateHelpers();
    }
    TankController::NormalUpdate();
    StoreVehiclePosition();
    if (const Ref<SuspensionController>& suspension = UnitOptions().suspensionController)
        suspension->NormalUpdate(LocalVelocity(), LocalAngularVelocity().y, m_battleController->BattleIsOn());
}

// Runs when the load ends, some time after SetUp. The helper becomes a child of the car, and its
// own first child, the arrow, is moved past the nose: a half length of 2 puts it at 2.2 along the
// helper's z axis.
void TankControllerVN::OnMoveHelperLoaded(const Ref<Template>& helper)
{
    constexpr float offset = 0.5f;
    constexpr float gap = 0.2f;
    m_moveHelper = Here().TheServices().Create(helper, {.position = Vec3{0, 0, offset}, .parent = Here()});
    if (Ref<SceneObject> arrow = m_moveHelper->Child(0))
    {
        Vec3 position = arrow->LocalPosition();
        arrow->SetLocalPosition({position.x, position.y, UnitOptions().halfCarLength + gap});
    }
}

void TankControllerVN::UpdateHelpers()
{
    // A car that is steered by keys has no wanted heading, so its arrow stays in front of it.
    constexpr float arrowTurnSpeed = 720;
    // The arrow swings to a new heading instead of jumping: at 60 frames a second it turns by at
    // most 12 degrees a frame.
    if (m_moveHelper && SteersByJoystick())
        m_moveHelper->SetTurn(
            TurnTowards(m_moveHelper->Turn(), Rotation::Facing(m_needDirection), arrowTurnSpeed * Time().FrameTime()));

    if (const Ref<SceneObject>& helper = UnitOptions().aimingHelper)
    {
        helper->SetActive(FireButtonPressed());
        helper->SetTurn(Rotation::Facing(HorizontalDirection(helper->Parent()->Forward())));
        // The line above levels the helper in world space; of the local angles that result, only
        // the pitch is kept. When the parent pitches by 10 degrees, the helper pitches back by 10
        // and stays level, without any yaw or roll of its own.
        helper->SetLocalAngles({helper->LocalAngles().x, 0, 0});
    }
}

// Copies

Vec3 TankControllerVN::Velocity() const { return IsSimulated() ? CurrentVelocity() : m_cloneMotion.Velocity(); }

Vec3 TankControllerVN::AngularVelocity() const
{
    return IsSimulated() ? CurrentAngularVelocity() : m_cloneMotion.AngularVelocity();
}

// The physics step of a copy. It has no drive input here, so its forward speed serves as the drive
// value that the engine state and the move effects read. CheckOnGround comes before ShowMovement,
// whose skid marks depend on m_onGround.
void TankControllerVN::NotMinePhysicsUpdate()
{
    AnimateClone();
    StoreCloneRotation();
    m_currentAcceleration = LocalVelocity().z;
    Settings()[Setting::MovingSpeed]->SetCurrent(m_currentAcceleration);
    CheckOnGround();
    ShowMovement(0);
}

void TankControllerVN::AnimateClone()
{
    if (m_transmission)
        m_transmission->Spin(LocalVelocity().z, LocalAngularVelocity().y);
}

// The turn is sampled once in a physics step, hence the fixed step as its time, whereas StepLate
// samples the position once a frame.
void TankControllerVN::StoreCloneRotation() { m_cloneMotion.TurnTo(Transform()->Turn(), Clock::FixedStep()); }

void TankControllerVN::StepLate()
{
    // MoveTo divides by this time, so a frame of length 0 is left out and the last velocity
    // stands. Simulated cars are sampled as well, which keeps the stored position fresh should one
    // become a copy.
    if (Time().FrameTime() > 0)
        m_cloneMotion.MoveTo(Position(), Time().FrameTime());
}

float TankControllerVN::CurrentTurn() const { return m_transmission ? m_transmission->CurrentTurn() : 0; }

void TankControllerVN::Turn(float value)
{
    if (m_transmission)
        m_transmission->Turn(value);
}

// Looks and sounds of the movement

void TankControllerVN::ShowMovement(float turn)
{
    constexpr float cruisingFrom = 0.9f;   // of the top speed
    const float speed = Settings()[Setting::MovingSpeed]->Current();
    // The order of the tests matters: without drive the engine idles, whatever the speed. With
    // drive, a speed below -1 counts as backwards; otherwise 80% of the top speed is still
    // acceleration and 95% is steady movement.
    if (std::abs(m_currentAcceleration) <= DEAD_ZONE)
        SetEngineState(EngineState::Idle);
    else if (speed < -1)
        SetEngineState(EngineState::BackwardBrake);
    else
        SetEngineState(SpeedPercent() < cruisingFrom ? EngineState::ForwardAcceleration : EngineState::Movement);

    DrawSkidmarks();
    CheckForMoveEffect();
    Event(Message::SoundRequest, {EffectTarget::Engine, 1 - SpeedPercent()});
    if (IsMine())
        PlayMovementSounds(turn);
}

void TankControllerVN::SetEngineState(EngineState state)
{
    // ShowMovement calls this again and again, so the event is sent only when the state differs
    // from the last one. The exchange stores the new state and yields the old one in a single
    // step.
    if (std::exchange(m_lastEngineState, state) != state)
        Dispatcher::Send(EventId::EngineStateChanged, EventInfo_II(OwnerID(), int(state)), EventTargetType::Local);
}

const TankControllerVN::SkidmarksByWheel& TankControllerVN::SkidmarksDictionary()
{
    // Filled when first needed. Points without a wheel are left out, and of two points on the same
    // wheel the later one wins. If no point has a wheel the map stays empty and each call searches
    // again.
    if (m_skidmarksDictionary.empty())
        for (const Ref<ISkidmarksPoint>& point : m_skidmarksPoints)
            if (Ref<PhysicsWheel> wheel = point->WheelCollider())
                m_skidmarksDictionary[wheel] = point;
    return m_skidmarksDictionary;
}

void TankControllerVN::ChopSkidMarks()
{
    for (const Ref<ISkidmarksPoint>& point : m_skidmarksPoints)
        point->Chop();
}

void TankControllerVN::DrawSkidmarks()
{
    constexpr float standing = 0.01f;   // a squared speed
    // The limit of 0.01 is a speed of 0.1 squared. Both speeds must be below it, so a car that
    // spins on the spot still leaves marks. A standing car neither draws nor chops.
    if (SqrLength(Velocity()) < standing && SqrLength(AngularVelocity()) < standing)
        return;
    for (const Ref<ISkidmarksPoint>& point : m_skidmarksPoints)
        m_onGround ? point->Draw() : point->Chop();
}

void TankControllerVN::CheckForMoveEffect()
{
    const bool isOn = std::abs(m_currentAcceleration) > DEAD_ZONE;
    // Messages go out only on a change. The test mirrors the one for the idle state, so within
    // ShowMovement the effects are off whenever the engine idles.
    if (std::exchange(m_isMoveEffectOn, isOn) == isOn)
        return;
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Movement, isOn, true});
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Engine, isOn, true});
}

void TankControllerVN::PlayMovementSounds(float turn)
{
    constexpr double repeatDelay = 1.2;
    constexpr double turnEffectSeconds = 1;
    constexpr float sharpTurn = 90;

    const double now = Time().Time();
    if (!m_soundRepeatTime || now >= *m_soundRepeatTime)
        SendMessageToOnlySound(Message::SoundRequest,
            {SoundRequestType::Continuous, SoundContinuousType::Movement, Limit01(Length(Velocity()))});
    if (!m_soundRepeatTime)
        m_soundRepeatTime = now + repeatDelay;

    // Left and right count alike, and exactly 90 is not yet sharp. While a sharp turn lasts, the
    // effect comes at most once a second: in 2.5 seconds about three times, at 0, 1 and 2.
    if (std::abs(turn) > sharpTurn && now >= m_nextTurnEffectTime)
    {
        m_nextTurnEffectTime = now + turnEffectSeconds;
        SendMessageToFX(Message::EffectRequest, {SoundRequestType::Simple, EffectTarget::Movement, true, true});
    }
}
}
