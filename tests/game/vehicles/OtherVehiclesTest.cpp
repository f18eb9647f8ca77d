/*
 * Drives vehicle parts and controllers that the shipped cars lack or do not show: a heating gun,
 * the older bot controller, mechs and walkers, tracks and jets, transmissions, turrets and
 * on-screen controls. Most tests start a battle with Begin(), then either swap in a second vehicle
 * through Replace(), extend the car's description before the battle, or build a small object from
 * JSON. They feed input or call the part directly, let time run and compare poses, damage or
 * state. SlidingBot fills in the abstract movement of the older bot controller so that its AI can
 * be watched in action.
 */
#include "engine/input/CodeDevice.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Pointer.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/resources/Resources.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/templates/Template.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/states/CombatStates.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/vehicles/control/TankBotController.h"
#include "game/vehicles/input/BaseScreenControl.h"
#include "game/vehicles/parts/EngineController.h"
#include "game/vehicles/parts/EngineJets.h"
#include "game/vehicles/parts/MovingParts.h"
#include "game/vehicles/parts/PhysicEffects.h"
#include "game/vehicles/parts/SuspensionController.h"
#include "game/vehicles/parts/TankAnimationController.h"
#include "game/vehicles/parts/TransmissionController.h"
#include "game/vehicles/walkers/MechController.h"
#include "game/vehicles/weapons/TurretController.h"
#include "game/vehicles/weapons/Weapon.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;

using namespace KV;

namespace
{
/// Parts that no shipped car has, each in a running battle.
class OtherVehiclesTest : public ArenaTest
{
protected:
    /// Gives the vehicle's player a second Dustfinch at this place, with a controller that `addController` adds.
    static IUnitBehaviour& Replace(
        const IUnitBehaviour& vehicle, Vec3 position, const std::function<void(SceneObject&)>& addController)
    {
        // The order matters: the body and the view go on the root first, the controller goes on
        // the model next, and OnSpawned() comes last, when the view has its id and the unit knows
        // its transform. The vehicle passed in is not removed.
        SceneObject& root = MakeObject("Second");
        root.SetPosition(position);
        root.Add<RigidBody>();
        SharedView& view = root.Add<SharedView>();
        const Ref<TankData> data = New<TankData>(vehicle.Data());
        data->unitId = Dustfinch;
        // A bot's view belongs to the room and the player's own to this client, as for the vehicle
        // that is being doubled.
        view.SetId(Service<RoomClient>().NewViewId(vehicle.IsBot() ? Owner::Room : Owner::Me),
            {data, BotBehaviours::Agressor});
        SceneObject& model =
            *Services::Active().Create(Resources::Load<Template>("/bundles/units/01_bmp-1/Battle"), {.parent = root});
        // Has to precede the lookup below, which dereferences its result without a check.
        addController(model);
        IUnitBehaviour& unit = *model.Get<IUnitBehaviour>();
        // The unit is moved by the root, which carries the RigidBody, and not by the model that
        // holds the controller.
        unit.SetTransform(root);
        model.Get<ISpawned>()->OnSpawned(0, 0, view);
        return unit;
    }
};

// A car whose shots heat the gun by a fixed 0.3, whatever the shell. Three shots add up to 0.9 and
// a fourth would make 1.2, which is why the test that uses it expects exactly three.
class HotCar final : public TankControllerVN
{
    float GetHeating(ShellType) const override { return 0.3f; }
};

/// The least that makes a vehicle of the older bot controller: it slides where its AI steers, and has a trigger.
class SlidingBot final : public TankBotController, public virtual Navigation::IBotMovable
{
    // The AI is updated before the axes are read, so the bot moves by this frame's steering. The
    // axes are world directions and are normalised, so a weak axis slides as fast as a full one:
    // 0.24 m in a frame of 0.02 s. With both axes at zero the bot keeps its place and facing, and
    // no zero vector is normalised.
    void NormalUpdate() override
    {
        constexpr float speed = 12;
        TankBotController::NormalUpdate();
        BotAI()->Update();
        if (const Vec3 axes{XAxisControl(), 0, YAxisControl()}; axes != Vec3::Zero)
            Transform()->SetPose(Position() + Normalised(axes) * speed * Time().FrameTime(), Rotation::Facing(axes));
    }
    // Whether the gun may fire is read once before the shot, because firing can change the answer;
    // the caller learns whether a shot went off.
    bool PrimaryFire(Vec3 position, Rotation rotation) override
    {
        const bool mayFire = MayFire();
        if (mayFire)
            FireMainWeapon(position, rotation, 0);
        return mayFire;
    }
    // Without an aim target the bot looks at a point 5 m ahead. Either point is raised by
    // Vec3::Up, so that it aims above the ground.
    Vec3 TargetPosition() const override
    {
        return (BotAI()->AimTarget() ? BotAI()->AimTarget()->DestinationPoint() : SeeAhead()) + Vec3::Up;
    }

    Vec3 SeeAhead() const override { return Position() + Here().Forward() * 5; }
    const OrderedMap<std::string, float>& SteeringScalers() const override { return m_scalers; }
    // From here on the navigation figures come unchanged from the injected bot settings.
    float SqrAchievementPoint() const override { return m_bots->SqrAchievementPoint(); }
    float SqrSlowingRadius() const override { return m_bots->SqrSlowingRadius(); }
    float AngleEndRotate() const override { return m_bots->AngleEndRotate(); }
    float AngleSlowingRotate() const override { return m_bots->AngleSlowingRotate(); }
    int AreaMask() const override { return m_bots->AreaMask(); }
    std::string TypeAgentName() const override { return m_bots->TypeAgentName(); }
    float RadiusSearchPointOnNavmesh() const override { return m_bots->RadiusSearchPointOnNavmesh(); }

    // Equal weights, so that no steering behaviour outweighs another. It is a member because
    // SteeringScalers() returns a reference to it.
    OrderedMap<std::string, float> m_scalers{{"Seek", 1.f}, {"Flee", 1.f}, {"Avoidance", 1.f}};
    Injected<IBotSettings> m_bots;
};
}

TEST_F(OtherVehiclesTest, AWeaponThatHeatsUpStopsFiring)
{
    Begin(Dustfinch);
    IUnitBehaviour& car = Replace(Car(), {0, 0, 0}, [](SceneObject& model) { model.Add<HotCar>(); });
    Park(car, {0, 0, 0});
    Park(Enemy(), {0, 0, 12});
    const int full = car.Weapon()->CurrentCage();
    Pointer::Set(0, true);
    // Two seconds would be enough for about ten shots at this car's pace of one in 0.2 s, so a
    // drop of three comes from the heat.
    Run(2);
    EXPECT_EQ(car.Weapon()->CurrentCage(), full - 3);
}

TEST_F(OtherVehiclesTest, TheOlderBotControllerTakesItsAxesFromItsAI)
{
    Begin(Dustfinch);
    IUnitBehaviour& bot = Replace(Enemy(), {0, 0, 0}, [](SceneObject& model) { model.Add("TankBotController"); });
    Run(0.5);
    ASSERT_TRUE(bot.BotAI() && bot.BotAI()->CurrentBehaviour());
    // No frame passes between this call and the check, so the controller must read its axis
    // straight from the AI.
    bot.BotAI().As<BotAI>()->Rotate(0.5f);
    EXPECT_EQ(Cast<VehicleController>(&bot)->XAxisControl(), 0.5f);
    Dispatcher::SendLocalEvent(EventId::PhotonRoomCustomPropertiesChanged, EventInfo_SimpleEvent());
    EXPECT_EQ(Cast<VehicleController>(&bot)->XAxisControl(), 0.5f) << "the room's properties don't concern it";
    // Nothing is checked after the kill; it has to run through without an error.
    Kill(bot, Car());
}

TEST_F(OtherVehiclesTest, TheOlderBotControllerDrivesToAnEnemyAndHitsIt)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    MakeTough(Car());
    // The bot starts about 71 m away, which takes it some 6 s at 12 m/s, well within the 30 s
    // allowed below.
    IUnitBehaviour& bot = Replace(Enemy(), {-50, 0, -50}, [](SceneObject& model) { model.Add<SlidingBot>(); });
    BotBehaviour& behaviour = *bot.BotAI()->CurrentBehaviour();
    behaviour.SetRole(BotRoles::Dominator);
    BotState::Enter<AgressiveState>(behaviour);
    EXPECT_TRUE(RunUntil([&] { return DamageTaken(Car()) > 0; }, 30));
    // The 5 m allow for the range being measured from the gun and not from the middle of the
    // vehicle.
    EXPECT_LT(Distance(bot.Position(), Car().Position()), bot.Settings()[Setting::AttackLength]->Max() + 5);
}

/// A mech has no weapon of its own, so it borrows the car's.
TEST_F(OtherVehiclesTest, AMechTurnsItsBodyToAnEnemyAndHitsIt)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, -30});
    Park(Enemy(), {15, 0, 0});
    Ref<SceneObject> mech = Create(R"({ "MechController": { "body": "Top", "animator": "." }, "ClipPlayer": {},
        "children": [{ "name": "Top", "position": [0, 0.9, 0] }] })");
    InputPlayer& input = InputPlayer::Get();
    auto holdFire = [&] {
        input.Feed("Fire Primary", 1);
        // The condition returns false on purpose: RunUntil() serves as a hook that runs through
        // the whole second while the trigger is held. A shot leaves whenever the mech reports its
        // fire button, from where its body stands and points, with a mask of all layers.
        RunUntil(
            [&] {
                if (mech->Get<MechController>()->FireButtonPressed())
                    Cast<Weapon>(&*Car().Weapon())
                        ->Shoot({mech->Find("Top")->Position(), mech->Find("Top")->Turn(), 0, ~LayerMask(), true});
                return false;
            },
            1);
        input.Feed("Fire Primary", 0);
    };
    // The body still faces forward along z while the enemy stands at x 15, so this shot must miss.
    holdFire();
    EXPECT_EQ(DamageTaken(Enemy()), 0);
    input.Feed("Turret Rotation", 1);
    // At full input the body turns 100 degrees a second, so 0.9 s brings it 90 degrees round to
    // the enemy.
    Run(0.9);
    input.Feed("Turret Rotation", 0);
    holdFire();
    const Clamper& damage = *Car().Settings()[Setting::Damage];
    // The lower bound is cut to a whole number, as damage is counted in whole points.
    EXPECT_GE(DamageTaken(Enemy()), int(damage.Min()));
    EXPECT_LE(DamageTaken(Enemy()), damage.Max()) << "one press is one shot";
}

TEST_F(OtherVehiclesTest, TracksRotorsAndJetsFollowTheirCar)
{
    // The extension and the track material must be written before Begin(), which builds the car
    // from them.
    ExtendCar(Dustfinch, R"({
        "CaterpillarMotion": { "caterpillarLeft": "Left", "caterpillarRight": "Right" }, "EngineController": {},
        "TankAnimationController": { "startClip": "Start" }, "ClipPlayer": { "clips": { "Start": { "length": 2 } } },
        "children": [
          { "name": "Left", "DrawnMesh": { "mesh": "./gun", "material": "Test/Track" } },
          { "name": "Right", "DrawnMesh": { "mesh": "./gun", "material": "Test/Track" } },
          { "name": "Rotor", "Rotor": { "idleSpinning": true, "turnOver": "Y" } },
          { "name": "Propeller", "Propeller": { "inverseSpinning": true } },
          { "name": "Rudder", "Aileron": { "turnOverY": true, "steering": "Vertical" } },
          { "name": "Springs", "Suspension": {}, "Body": {} },
          { "name": "Jets", "Particles": { "rate": 5, "loop": true } }] })");
    Write("resources/Test/Track.asset.json", R"({ "Material": { "shader": "Dustline/Unlit" } })");
    Begin(Dustfinch);
    SceneObject& model = Car().Here();
    Run(0.1);
    EXPECT_TRUE(model.Get<TankAnimationController>()->IsPlaying());
    EXPECT_TRUE(model.Get<ClipPlayer>()->IsPlaying("Start"));

    EXPECT_EQ(model.Get<SuspensionController>()->Suspension(), model.Find("Springs"));

    // Reads the mesh's own material, so the two tracks can scroll apart although they name the
    // same one.
    auto offset = [&](const char* track) {
        return model.Find(track)->Get<DrawnMesh>()->OwnMaterial().GetTextureOffset("_MainTex").y;
    };
    const Rotation rotorBefore = model.Find("Rotor")->LocalTurn();
    const Vec3 start = Car().Position();
    const float offsetBefore = offset("Left");
    Run(1);
    // Angle() gives the shortest turn between two rotations, so whole turns made within the second
    // do not show.
    EXPECT_NEAR(Angle(rotorBefore, model.Find("Rotor")->LocalTurn()), 144, 1);
    // The track scrolls by -0.015 for each metre driven forward: 4 m give -0.06. The distance is
    // measured along the car's final heading.
    EXPECT_NEAR(offset("Left") - offsetBefore, -0.015 * Dot(Car().Position() - start, Car().Here().Forward()), 0.005);
    InputPlayer::Get().Feed("Horizontal", 1);
    Run(1);
    // In a turn the tracks shift in opposite directions, each by 0.18 times the yaw rate, hence
    // the factor 2.
    EXPECT_NEAR(offset("Left") - offset("Right"), 2 * 0.18 * Car().LocalAngularVelocity().y, 0.05);

    model.Find("Propeller")->Get<Propeller>()->Rotate(50);
    EXPECT_NEAR(model.Find("Propeller")->LocalAngles().z, 320, 0.1);
    model.Find("Rudder")->Get<Aileron>()->Turn(Aileron::Steering::Vertical, 1);
    // This rudder listens to Vertical, so the Horizontal call must leave its 35 degrees alone.
    model.Find("Rudder")->Get<Aileron>()->Turn(Aileron::Steering::Horizontal, -1);
    EXPECT_NEAR(model.Find("Rudder")->LocalAngles().y, 35, 0.1);

    EngineController& engine = *model.Get<EngineController>();
    // No frame passes in either loop, so it is the repeated calls that bring the engine to its
    // resting values: 0.5 under acceleration, and a torque of 0.4375 after release.
    for (int i = 0; i < 40; ++i)
        engine.SetAcceleration(1);
    EXPECT_NEAR(engine.AccelerationProgress(), 0.5, 0.001);
    for (int i = 0; i < 40; ++i)
        engine.SetAcceleration(0);
    EXPECT_NEAR(engine.Torque(), 0.5 - 0.5 / 8, 0.001);

    EXPECT_TRUE(NoEngineJet().FindEffects(model, "Jets").empty());
    DrawEngineJet jet;
    const std::vector<Ref<Particles>> flames = jet.FindEffects(model, "Jets");
    // The opacity follows the last number between 10 and 30: 20 is halfway, so it lies halfway
    // between 0.2 and 1, at 0.6. The second call, with the flag set and 5, below the lower end,
    // switches the flame off.
    jet.DrawJet(flames, 10, 30, 0.2f, 1, false, 20);
    EXPECT_NEAR(flames.at(0)->StartColour().a, 0.6, 0.001);
    jet.DrawJet(flames, 10, 30, 0.2f, 1, true, 5);
    EXPECT_FALSE(flames.at(0)->IsLive());

    // A Ref, because it becomes empty when the car is removed, and that is what the wait looks
    // for.
    Ref<IUnitBehaviour> car = Car();
    car->ChangeHitPoints(Enemy().OwnerID(), 5000, {}, ShellType::Usual, false);
    EXPECT_TRUE(RunUntil([&] { return !car; }, 5));
}

TEST_F(OtherVehiclesTest, OnlyTheArcadeTransmissionFollowsTheSteering)
{
    Begin(Dustfinch);
    for (auto [name, follows] : {std::pair("TransmissionController", false), {"TransmissionControllerVN", true}})
    {
        Ref<SceneObject> axle = Create(std::string("{ \"") + name + R"(": {}, "children": [
            { "name": "Front", "Wheel": { "mode": ["Turning"] } }, { "name": "Rear", "Wheel": {} }] })");
        const auto isTurned = [&](const char* wheel) { return Angle(axle->Find(wheel)->Forward(), Vec3::Forward) > 5; };
        TransmissionController& transmission = *axle->Get<TransmissionController>();
        transmission.Turn(1);
        EXPECT_TRUE(isTurned("Front")) << name;
        EXPECT_FALSE(isTurned("Rear")) << name;
        // Both kinds turn the front wheel on Turn(). After Receive(1) the plain one has it
        // straight again, while the VN one still holds it turned.
        transmission.Receive(1);
        EXPECT_EQ(isTurned("Front"), follows) << name;
    }
}

TEST_F(OtherVehiclesTest, AnExplicitKickTurnsTheBodyInItsDirectionAndEnds)
{
    ExtendCar(Dustfinch, R"({ "PhysicEffects": {} })");
    Begin(Dustfinch);
    PhysicEffects& effects = *Car().Here().Get<PhysicEffects>();
    for (float direction : {1.f, -1.f})
    {
        // At 15 m up the car touches nothing during the 0.4 s of the round, so the ground can't
        // add or stop a roll. Multiplying by the direction makes both rounds expect a positive
        // roll.
        Place(Car(), {0, 15, 0}, 0);
        effects.RunRoutine(effects.TorqueForce(0.1f, direction, 5000, Vec3::Forward));
        Run(0.2);
        const float roll = Car().LocalAngularVelocity().z * direction;
        EXPECT_GT(roll, 0.1);
        Run(0.2);
        // The middle and the tolerance are both half the roll, which allows anything from 0 to the
        // earlier value: a roll of 0.4 may have dropped to 0.1 but must not have grown or
        // reversed.
        EXPECT_NEAR(Car().LocalAngularVelocity().z * direction, roll / 2, roll / 2) << "it only fades now";
    }
}

TEST_F(OtherVehiclesTest, ATurretAimsWithThePartsThatItIsGiven)
{
    Begin(Dustfinch);
    Ref<SceneObject> tower = Create(R"({ "TurretController": {}, "children": [{ "name": "Turret" },
        { "name": "Top", "children": [{ "name": "Gun" }, { "name": "Tip" }, { "name": "Muzzle" }] }] })");
    TurretController& turret = *tower->Get<TurretController>();
    // The parts are handed over first and Init() without arguments follows, which must keep them.
    turret.Init(tower->Find("Top"), tower->Find("Top/Gun"), tower->Find("Top/Tip"), tower->Find("Top/Muzzle"), nullptr);
    turret.Init();
    const Vec3 target{10, 5, 10};
    turret.SetTargetPoint(target);
    turret.TurretRotation(60);
    turret.CannonRotation(60);
    // The tower stands at the origin, so the target's position is also its direction: 45 degrees
    // to the side and about 19.5 up. A product of 0.999 still allows an error of some 2.6 degrees.
    EXPECT_NEAR(Dot(tower->Find("Top/Muzzle")->Forward(), Normalised(target)), 1, 0.001);
    EXPECT_EQ(turret.CannonEnd(), tower->Find("Top/Tip"));
}

TEST_F(OtherVehiclesTest, WalkersFollowTheInputDevices)
{
    Begin(Dustfinch);
    InputPlayer& input = InputPlayer::Get();
    Ref<SceneObject> mech =
        Create(R"({ "MechController": { "body": "Top", "animator": "." }, "children": [{ "name": "Top" }],
        "ClipPlayer": { "clips": { "Walk": { "length": 1, "loop": true }, "Turn": { "length": 1, "loop": true } },
          "choices": [{ "when": "Turn", "play": "Turn" }, { "when": "Walk", "play": "Walk" }] } })");
    input.Feed("Move Forward/Backward", 1);
    input.Feed("Turret Rotation", 0.5f);
    Run(1);
    EXPECT_TRUE(mech->Get<ClipPlayer>()->IsPlaying("Walk"));
    EXPECT_NEAR(mech->Find("Top")->Angles().y, 50, 1.5);
    // The forward input is still held, so Turn has to win over Walk; it stands first among the
    // choices.
    input.Feed("Turn Left/Right", 1);
    input.Feed("Fire Primary", 1);
    Frame();
    EXPECT_TRUE(mech->Get<ClipPlayer>()->IsPlaying("Turn"));
    EXPECT_TRUE(mech->Get<MechController>()->FireButtonPressed());

    // The walker starts a quarter turn away from the camera's direction. It keeps that while idle,
    // so the later turn to z must come from moving.
    Ref<SceneObject> walker =
        Create(R"({ "position": [30, 0, 0], "rotation": [0, 90, 0], "UnitBehaviour": { "animator": "." },
        "ClipPlayer": { "clips": { "Stand": { "length": 1, "loop": true }, "Walk": { "length": 1, "loop": true } },
          "choices": [{ "when": "IsStopRU", "play": "Stand" }, { "when": "InputMagnitude", "play": "Walk" }] } })");
    Run(0.1);
    EXPECT_EQ(Service<IMainCamera>().CurrentTarget(), walker->Get<IUnitBehaviour>());
    EXPECT_TRUE(walker->Get<ClipPlayer>()->IsPlaying("Stand"));
    EXPECT_NEAR(walker->Angles().y, 90, 0.1);
    input.Feed("Vertical", 1);
    Run(0.1);
    EXPECT_TRUE(walker->Get<ClipPlayer>()->IsPlaying("Walk"));
    EXPECT_NEAR(walker->Forward().z, 1, 0.001) << "it faces where the camera looks";

    IUnitBehaviour& unit = *walker->Get<IUnitBehaviour>();
    EXPECT_TRUE(unit.IsDestroyed()) << "so that nobody takes it for a target";
    EXPECT_EQ(unit.CalcDamage(7, nullptr, Car()), 7);
    EXPECT_THROW(unit.UnitOptions(), std::logic_error);
    for (const char* request : {"ActiveBuffs", "BlockedBuffs", "GiveDamage"})
        Expect(request);
    EXPECT_TRUE(unit.ActiveBuffs().empty() && unit.BlockedBuffs().empty());
    unit.GiveDamage(Car(), 1, -1, {});
}

TEST_F(OtherVehiclesTest, AnOnScreenControlPressesItsButtonWhileItIsActive)
{
    using Korvane::ScreenControls::BaseScreenControl;
    Begin(Dustfinch);
    Ref<SceneObject> panel = Create(R"({ "BaseScreenControl": { "isDebugEnabled": false },
        "ScreenController": { "buttons": [{ "devicesButtonId": 7, "guiButton": "." }] } })");
    BaseScreenControl& control = *panel->Get<BaseScreenControl>();
    std::vector<bool> changes;
    // The handler writes to a local vector by reference, so it has to be cleared before the test
    // ends.
    control.StateChangedAction.Add(&control, [&](BaseScreenControl&, bool isActive) { changes.push_back(isActive); });
    auto isPressed = [&] { return Frame(), Korvane::Input::TouchController().Button(7); };

    control.PointerPressed({});
    EXPECT_TRUE(isPressed());
    control.SwitchOn(false);
    control.Deactivate();
    // SwitchOn(true) does not undo Deactivate(), so the next press is ignored until Activate().
    // The four calls produce three notifications.
    control.SwitchOn(true);
    control.PointerPressed({});
    EXPECT_FALSE(isPressed());
    control.Activate();
    EXPECT_EQ(changes, (std::vector{false, false, true}));
    control.PointerReleased();
    EXPECT_FALSE(isPressed());
    control.StateChangedAction.Clear();
}

TEST_F(OtherVehiclesTest, ASuspensionWithoutWheelsFindsThemAndSwitchesThemOn)
{
    Begin(Dustfinch);
    SuspensionController& suspension = *Car().Here().Get<SuspensionController>();
    const auto& emitters = Car().SkidmarksDictionary();
    // With no wheels the loops below would pass without checking anything.
    ASSERT_FALSE(emitters.empty());

    suspension.AnimateWheels(1, Vec3::Zero, 0, false);
    for (const auto& [wheel, emitter] : emitters)
        EXPECT_FALSE(wheel->IsLive());
    // Given an empty list, InitComponents() has to look up the wheels itself. They were switched
    // off above, so finding them live proves that it did.
    suspension.Init({});
    suspension.InitComponents();
    for (const auto& [wheel, emitter] : emitters)
        EXPECT_TRUE(wheel->IsLive());
}
