/*
 * Builds scenery props from JSON templates in a simulated scene, hits or triggers them, and checks
 * what is visible, active or moving after set stretches of simulated time. The fixture lays a
 * ground slab before the test body runs; Thing puts a prop on it and Car adds a moving or standing
 * body. A crash comes about in one of three ways: Run carries a car into the prop, CallCrash sets
 * it off without contact, or Crash is called on the crashable object itself. The times given to
 * Run add up within a test, so changing one of them shifts the later checks.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "game/fx/destruction/CrashableObjectDebris.h"
#include "game/fx/destruction/DebrisPartsController.h"
#include "game/fx/props/GateControl.h"
#include "game/interfaces/fx/ICrashTrigger.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/game/fx/FxTest.h"

using namespace engine;
using namespace KV;

namespace
{
class SceneryTest : public FxTest
{
protected:
    void SetUp() override
    {
        FxTest::SetUp();
        // The slab is 2 high and centred at y = -1, so its top lies at y = 0, the height at which
        // the props stand.
        Build(R"({ "layer": "Terrain", "BoxShape": { "center": [0, -1, 0], "size": [200, 2, 200] } })");
    }
    void Install(Binder& bind) override { bind.Contract<IDebrisPartsController>().To<DebrisPartsController>(); }

    /// Below a root of its own, as on a map.
    SceneObject& Thing(const std::string& name, const std::string& more = "")
    {
        // The text in `more` is pasted directly before "extends", so it must be empty or end with
        // a comma, as the rotation of the tree does. Child(0) is the prop itself, not the root
        // built around it.
        return *Build(
            R"({ "children": [{ "name": "Thing", )" + more + R"("extends": "styles/things/)" + name + R"(" }] })")
                    .Child(0);
    }
    // Lifting a box of height 1 by 0.7 leaves 0.2 of air below it when from.y is 0, so the ground
    // does not brake it. With Falls off it keeps that height and its speed until it hits
    // something.
    RigidBody& Car(Vec3 from, Vec3 velocity)
    {
        SceneObject& car =
            Build(R"({ "layer": "MainCollider", "BoxShape": { "size": [1, 1, 1] }, "RigidBody": { "mass": 1000 } })");
        RigidBody& body = *car.Get<RigidBody>();
        car.SetPosition(from + Vec3::Up * 0.7f);
        body.Falls = false;
        body.SetVelocity(velocity);
        return body;
    }

    // Setting battleEnded on this fake is how the crate test ends the battle.
    Ref<FakeBattleController> battle = Fake<FakeBattleController>();
};
}

TEST_F(SceneryTest, ACrateBurstsAndGrowsBack)
{
    SceneObject& crate = Thing("crate");
    Ref<SceneObject> whole = crate.Find("Show/Whole");
    std::vector<Ref<RigidBody>> pieces = crate.AllBelow<RigidBody>(Inactive::Include);
    auto flying = [&] { return std::ranges::count_if(pieces, [](const auto& piece) { return piece->IsLive(); }); };
    Run(0.6);

    // Counted from the car's start, a round checks these moments: pieces fly at 0.1 s, six are
    // still live at 1.4 s, none at 3.6 s, the crate is still hidden at 4.9 s, growing at 5.2 s and
    // at full size at 6.0 s. The second round shows that crate and pieces return to a state from
    // which they can burst again.
    for (int round = 0; round < 2; ++round)
    {
        // Unhindered, 40 units a second take the car from x = -2 to x = 2 in 0.1 s, so it has met
        // the crate at the origin before the first check.
        Car({-2, 0, 0}, {40, 0, 0});
        Run(0.1);
        EXPECT_FALSE(whole->IsActive());
        for (const Ref<RigidBody>& piece : pieces)
        {
            // The pieces must be thrown, but at little more than half the car's speed of 40 at
            // most, and must still be near the origin.
            EXPECT_GT(Length(piece->Velocity()), 1);
            EXPECT_LE(Length(piece->Velocity()), 20.5f);
            EXPECT_LT(Length(piece->Position()), 5);
        }
        Run(1.3);
        EXPECT_EQ(flying(), 6);
        Run(2.2);
        EXPECT_EQ(flying(), 0);
        Run(1.3);
        EXPECT_FALSE(whole->IsActive());
        Run(0.3);
        // A crash during regrowth has to be ignored: the crate stays visible and still reaches
        // full scale 0.8 s later.
        crate.Get<ICrashTrigger>()->CallCrash();   // while it grows
        EXPECT_TRUE(whole->IsActive());
        Run(0.8);
        EXPECT_TRUE(SameAs(whole->WorldScale(), Vec3::One));
    }

    // Once the battle has ended, the same call must leave the crate whole, although it is fully
    // grown and could burst otherwise.
    battle->battleEnded = true;
    crate.Get<ICrashTrigger>()->CallCrash();
    EXPECT_TRUE(whole->IsActive());
}

TEST_F(SceneryTest, ACrateFarFromTheCameraBurstsWithoutPieces)
{
    SceneObject& crate = Thing("crate");
    std::vector<Ref<RigidBody>> pieces = crate.AllBelow<RigidBody>(Inactive::Include);
    Run(0.6);
    camera->Here().SetPosition({0, 0, -100});
    // No Run follows, so the crate has to be hidden inside CallCrash itself. With the camera 100
    // units away the pieces must stay switched off.
    crate.Get<ICrashTrigger>()->CallCrash();
    EXPECT_FALSE(crate.Find("Show/Whole")->IsActive());
    EXPECT_TRUE(std::ranges::none_of(pieces, [](const auto& piece) { return piece->IsLive(); }));
}

TEST_F(SceneryTest, ResetGivesDebrisThePiecesOfTheReplaceComponentBesideIt)
{
    Expect("A replaced object needs a crashObject");
    // The debris component is given just a _visualRoot, while the pieces are named by the
    // CrashableObjectReplace on the same object. ReadyForCrash therefore stays false until Reset
    // has taken them over, and the ASSERT keeps Crash from running without them.
    SceneObject& thing = *Build(R"({ "children": [{ "name": "Thing",
        "CrashableObjectDebris": { "_visualRoot": "Whole" }, "CrashableObjectReplace": { "crashObject": "Pieces" },
        "children": [{ "name": "Whole" }, { "name": "Pieces", "active": false }] }] })")
                              .Child(0);
    Ref<SceneObject> pieces = thing.Find("Pieces");
    Ref<CrashableObjectDebris> debris = thing.Get<CrashableObjectDebris>();
    Run(0.6);
    EXPECT_FALSE(debris->ReadyForCrash());
    debris->Reset();
    ASSERT_TRUE(debris->ReadyForCrash());
    debris->Crash({});
    EXPECT_TRUE(pieces->IsActive());
}

TEST_F(SceneryTest, ATreeFallsAwayFromTheCarAndLeavesItsStump)
{
    // The car comes along the x axis. Turning the tree by 70 degrees about the vertical keeps a
    // fall along one of its own axes from passing for a fall away from the car.
    SceneObject& tree = Thing("deadTree", R"("rotation": [0, 70, 0], )");
    Ref<DrawnMesh> stump = tree.Find("Stump")->Get<DrawnMesh>();
    RigidBody& car = Car({-1, 0, 0}, {10, 0, 0});
    // The moments checked are 1.7 s (tilted by less than 70 degrees), 2.15 s (lying within 15
    // degrees of the car's direction), 4.85 s (trunk still shown) and 5.15 s (trunk hidden).
    Run(1.7);
    EXPECT_LT(Angle(tree.Up(), Vec3::Up), 70);
    Run(0.45);
    EXPECT_LT(Angle(tree.Up(), Vec3::Right), 15);
    // The tree must not slow the car down.
    EXPECT_NEAR(car.Velocity().x, 10, 0.01);

    Run(2.7);
    EXPECT_TRUE(tree.Get<DrawnMesh>()->IsLive());
    Run(0.3);
    EXPECT_FALSE(tree.Get<DrawnMesh>()->IsLive());
    EXPECT_TRUE(stump->IsLive());
    // The stump began as a child of the falling tree, yet it has to stand upright to within a
    // tenth of a degree.
    EXPECT_LT(Angle(stump->Here().Up(), Vec3::Up), 0.1f);
}

TEST_F(SceneryTest, AStumpKeepsItsBillboardWhenTheTrunkIsHidden)
{
    // Both the stump and the card below it start with their meshes switched off. The card can be
    // live at the end only if switching on the stump reaches its children too.
    SceneObject& tree = *Build(R"({ "children": [{ "name": "Tree", "DrawnMesh": { "mesh": "Models/World/deadTree" },
        "CrashableObjectTree": { "stump": "Stump" }, "CrashTriggerCollision": { "crashableObjects": ["self"] },
        "children": [{ "name": "Stump", "DrawnMesh": { "switchedOn": false, "mesh": "Models/Props/stump" },
          "children": [{ "name": "Card", "DrawnMesh": { "switchedOn": false, "mesh": "Models/Props/stump" } }] }] }] })")
                             .Child(0);
    Ref<DrawnMesh> card = tree.Find("Stump/Card")->Get<DrawnMesh>();
    Run(0.6);
    tree.Get<ICrashTrigger>()->CallCrash();
    Run(5.2);
    EXPECT_FALSE(tree.Get<DrawnMesh>()->IsLive());
    EXPECT_TRUE(card->IsLive());
}

TEST_F(SceneryTest, ShotTyresAreReplacedAndScrapDisappears)
{
    SceneObject& tyres = Thing("tyreStack");
    SceneObject& scrap = Thing("scrap");
    // Both are found below the stack while it stands. An object is active in its tree only if its
    // parents are, so they must have left the stack by the time it is switched off.
    Ref<SceneObject> down = tyres.Find("Down"), haze = tyres.Find("Haze");
    Frame();
    tyres.Get<ICrashTrigger>()->CallCrash();
    scrap.Get<ICrashTrigger>()->CallCrash();
    EXPECT_FALSE(tyres.IsActive() || scrap.IsActive());
    EXPECT_TRUE(down->IsActiveInTree() && haze->IsActiveInTree());
    Run(3.1);
    EXPECT_FALSE(haze->IsActive());
}

TEST_F(SceneryTest, ADrumFallsOnlyWhenHitHard)
{
    SceneObject& drum = Thing("drum");
    // At speed 4 the car would get from x = -1.5 to x = 2.5 in the second that follows, so it
    // surely touches the drum; the drum stays put because the hit is too weak. The car is then
    // destroyed to clear the way for the fast one.
    RigidBody& slow = Car({-1.5f, 0, 0}, {4, 0, 0});
    Run(1);
    EXPECT_TRUE(SameAs(drum.Position(), Vec3::Zero));
    Destroy(slow.Here());
    Car({-3, 0, 0}, {12, 0, 0});
    Run(3);
    EXPECT_FALSE(drum.Get<RigidBody>()->Kinematic);
    EXPECT_GT(drum.Position().y, -0.5f);   // the ground carries it
}

TEST_F(SceneryTest, ADuneSinksUnderThePlayerAndRisesBehindHim)
{
    SceneObject& dune = Thing("dune");
    // The car stands still at the dune's place, so its presence is enough to make the dune sink
    // and no impact is needed.
    RigidBody& car = Car({}, {});
    Run(1);
    EXPECT_LT(dune.Position().y, -0.6f);
    car.SetPosition({30, 1, 0});
    Run(1);
    EXPECT_NEAR(dune.Position().y, 0, 0.001);
}

TEST_F(SceneryTest, TheFittingsOfAShedMove)
{
    SceneObject& shed = Build(R"({ "extends": "styles/fx/shedFittings" })");
    Ref<SceneObject> door = shed.Find("Gate/Left");
    Material& flame = shed.Find("FireDrum/Flame")->Get<DrawnMesh>()->OwnMaterial();
    RigidBody& car = Car({0, 0, 5}, {});
    Run(0.44);
    // The cell depends on the time passed, so this check holds for the 0.44 s run above and not
    // for a longer run.
    EXPECT_EQ(flame.GetTextureOffset("_MainTex"), (Vec2{0.25f, 0}));   // the sixth cell
    EXPECT_TRUE(shed.Find("Lantern") && !shed.Find("LeftLantern"));
    EXPECT_GT(Angle(shed.Find("WindWheel/Blades")->LocalTurn(), Rotation()), 60);

    // Close has no effect while the gate is opening: the door still reaches its open place at x =
    // -2.6. It returns to -0.9 once the car has gone.
    shed.Find("Gate")->Get<GateControl>()->Close();   // dropped while it opens
    Run(2);
    EXPECT_NEAR(door->Position().x, -2.6f, 0.001);
    car.SetPosition({30, 1, 0});
    Run(2);
    EXPECT_NEAR(door->Position().x, -0.9f, 0.001);
}

TEST_F(SceneryTest, IncompleteTemplatesAreReportedOnceAndLeftOut)
{
    // Each template is paired with a part of its message. "needs a crashObject", for instance, is
    // found in "A replaced object needs a crashObject".
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "CrashableObjectReplace": {} })", "needs a crashObject"},
        {R"({ "FanControl": {} })", "needs a blade"},
        {R"({ "FallingObject": {} })", "needs a RigidBody"},
        {R"({ "DescendingCollider": {} })", "needs a DrawnMesh"},
        {R"({ "AudioRandomLoop": {} })", "has no clips"},
        {R"({ "EngineSound": {} })", "needs layers"},
        {R"({ "SoundSettingsSimple": { "selectors": { "Shot": {} } } })", "has no sounds"},
        {R"({ "DrawnMesh": {}, "Spritesheetplayer": { "_uvTieX": 0 } })", "at least one column"},
        {R"({ "AnimationEffect": { "repeat": true } })", "needs a period"},
        {R"({ "PulsingRangeLight": {} })", "needs a Light"},
        {R"({ "CrashableObjectDelayed": {} })", "needs a crashable object"},
        {R"({ "GateTrigger": {} })", "needs a gate"},
        {R"({ "BillboardCreator": {} })", "needs an objectToRender"},
        {R"({ "GPUInstancing": {} })", "needs instParams"},

        {R"({ "QualityCutter": {} })", "Quality cutter settings not found!"},
    };
    for (auto [text, error] : cases)
    {
        Expect(error);
        Build(text);
        // These frames give a component that was not left out the chance to complain again.
        Run(0.1);
    }
}

TEST_F(SceneryTest, ASheetMayHaveMoreCellsThanAnIntCounts)
{
    // 65536 times 65536 is 2^32, which does not fit a 32-bit int; cut to 32 bits it would be 0
    // cells. Nothing is compared here: the test passes when the sheet runs without an error.
    Build(R"({ "DrawnMesh": { "material": "Materials/Effects/Flame" },
        "Spritesheetplayer": { "_uvTieX": 65536, "_uvTieY": 65536 } })");
    Run(0.1);
}

TEST_F(SceneryTest, RestoreBringsBackWhatFellVanishedOrWasReplaced)
{
    for (const char* name : {"deadTree", "scrap", "tyreStack"})
    {
        SceneObject& thing = Thing(name);
        Ref<CrashableObjectBase> crashable = thing.GetBelow<CrashableObjectBase>(Inactive::Skip);
        // Joins the names of the meshes that are live and upright. An up.y above 0.99 allows a
        // tilt of about 8 degrees, so a fallen trunk drops out even while it is still drawn.
        auto looks = [&] {
            std::string shown;
            for (const Ref<DrawnMesh>& mesh : crashable->Here().AllBelow<DrawnMesh>(Inactive::Include))
                shown += mesh->IsLive() && mesh->Here().Up().y > 0.99f ? mesh->Here().Name : "";
            return shown;
        };
        Frame();
        const std::string whole = looks();
        crashable->Crash({});
        // Six seconds outlast the slowest change, the trunk that vanishes about 5 s after the
        // crash.
        Run(6);
        EXPECT_NE(looks(), whole) << name;
        crashable->Restore();
        EXPECT_EQ(looks(), whole) << name;
        EXPECT_TRUE(crashable->ReadyForCrash()) << name;
    }
}
