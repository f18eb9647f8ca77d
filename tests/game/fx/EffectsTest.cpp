/*
 * Tests the effects table with shipped content: which effect an id or a shell and surface select,
 * how copies follow their parent and return for reuse, and what happens to bad rows. SetUp creates
 * the table, fires the signal that its bundles are loaded and plays one effect to get the loading
 * done. Requests take time, so tests go through Show, which runs frames until the answer is there.
 * The last test needs no engine objects and checks just how the path of an effect is put together.
 */
#include "game/fx/effects/Effects.h"

#include "engine/physics/BoxShape.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/fx/effects/EffectPool.h"
#include "game/fx/effects/FXEffect.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/interfaces/fx/ShellNames.h"
#include "game/wiring/PrefabPool.h"
#include "tests/fakes/FakeEffects.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/game/BundlesTest.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr int muzzle = 0, hit = 1, smoke = 3, groundHit = 5;

class EffectsTest : public BundlesTest
{
protected:
    void SetUp() override
    {
        Use({"vfx"});
        UseResource("_ProjectContext/Effects.object.json");
        UseResource("Audio");
        UseContent("styles/fx");
        UseContent("bundles/vfx/FX/RocketBlast/Common");   // the other blasts extend it
        // A second table with a single row, marked as synchronised, for the test about the room's
        // master. Its one effect carries a SharedView.
        Write("resources/SharedEffects.object.json",
            R"({ "Effects": { "syncronize": true, "effects": [{ "id": 0, "resource": "Flare" }] } })");
        Write("resources/FX/Flare/Common/Flare.object.json", R"({ "SharedView": { "owner": "Room" } })");
        BundlesTest::SetUp();
        effects = Services::Project().Create("_ProjectContext/Effects")->Get<Effects>();
        Frame();
        (*signal)();
        Play(groundHit);   // when it is there, so are the materials
    }
    void Install(Binder& bind) override
    {
        // The very object that SetUp fires, so the test decides when the bundles count as loaded.
        bind.Contract<Signals::BundlesLoadedSignal>().FromInstance(signal);
        rooms = New<RoomClient>(Time(), MakeRoomLinks(Time(), ""));
        bind.Contract<RoomClient>().FromInstance(rooms);
    }

    /// The effect that comes, if one does.
    Ref<SceneObject> Show(const IEffects::Effect& effect)
    {
        // A request that fails and one that yields nothing both end as null here, so the tests can
        // check either with EXPECT_FALSE.
        Waiting<Ref<SceneObject>> waiting = effect.Start();
        RunUntil([&] { return waiting.IsDone(); });
        return waiting.Value().value_or(nullptr);
    }
    Ref<SceneObject> Play(int id, Vec3 place = {}) { return Show(effects->Play(id, place, Rotation())); }

    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<Signals::BundlesLoadedSignal> signal = New<Signals::BundlesLoadedSignal>();
    Ref<RoomClient> rooms;
    Ref<Effects> effects;
};
}

TEST_F(EffectsTest, AnEffectIsPlayedAgainWhenItIsOver)
{
    Ref<SceneObject> first = Play(muzzle, {1, 0, 0});
    EXPECT_EQ(first->Position(), Vec3(1, 0, 0));
    Ref<SceneObject> second = Play(muzzle, {2, 0, 0});
    EXPECT_NE(first, second);

    Run(first->Get<Particles>()->Duration() + 0.1);
    EXPECT_FALSE(first->IsActive());
    Ref<SceneObject> third = Play(muzzle, {3, 0, 0});
    // Both copies are over, and which of them comes back is left open. What matters is that no
    // third one is made.
    EXPECT_TRUE(third == first || third == second);
    EXPECT_EQ(third->Position(), Vec3(3, 0, 0));
    EXPECT_TRUE(third->Get<Particles>()->IsPlaying());
}

TEST_F(EffectsTest, ALoopingEffectStaysWithWhatItFollows)
{
    SceneObject& car = MakeObject("Car");
    Ref<SceneObject> effect = Show(effects->Play(smoke, Ref<SceneObject>(car)));
    car.SetPosition({0, 0, 5});
    Run(10);
    EXPECT_TRUE(effect->IsActive());
    EXPECT_EQ(effect->Position(), Vec3(0, 0, 5));
    // The effect was attached to the car when the car went. Whatever became of that copy, the
    // table must still be able to supply the same effect.
    Destroy(car);
    Frame();
    EXPECT_NE(Play(smoke), nullptr);

    Expect("Try to create some relative effect without parent!");
    effects->Play(smoke, Ref<SceneObject>()).Start();
}

TEST_F(EffectsTest, WhatSomebodyHoldsDoesNotReturn)
{
    Ref<SceneObject> effect = Play(hit);
    // Marks the copy as held. It then has to stay active for all 5 seconds, and the next request
    // must get a different one.
    effect->Get<PoolableEffect>()->SetPlay(true);
    Run(5);
    EXPECT_TRUE(effect->IsActive());
    EXPECT_NE(Play(hit), effect);
}

TEST_F(EffectsTest, TheHitFitsTheSurface)
{
    auto nameOf = [&](const char* surface, ShellNames shell) {
        Ref<SceneObject> effect = Show(effects->Play(shell, Surface::Named(surface), {}, Vec3::Up));
        return effect ? effect->Name : "";
    };
    // Both inputs count: on sand the two shells give different effects, and the machine gun gives
    // different ones on sand and on glass.
    EXPECT_EQ(nameOf("Sand", ShellNames::MachineGun), "GroundHit");
    EXPECT_EQ(nameOf("Sand", ShellNames::Rocket01), "RocketGroundBlast");
    EXPECT_EQ(nameOf("Glass", ShellNames::MachineGun), "Hit");
    EXPECT_EQ(nameOf("", ShellNames::MachineGun), "Hit");
}

TEST_F(EffectsTest, AHitMovesWithWhatWasHit)
{
    SceneObject& car = MakeObject("Car");
    car.Add<BoxShape>();
    Ref<SceneObject> effect = Show(effects->Play(
        ShellNames::BigGun, Hit{.Point = {0, 1, 0}, .Normal = {1, 0, 0}, .Distance = 1, .What = car.Get<Collider>()}));
    // The car moves only after the hit, so the effect has to follow: the point (0, 1, 0) becomes
    // (0, 1, 5). It still faces along the hit's normal, which is the x axis.
    car.SetPosition({0, 0, 5});
    EXPECT_EQ(effect->Position(), Vec3(0, 1, 5));
    EXPECT_NEAR(effect->Forward().x, 1, 1e-4);
}

TEST_F(EffectsTest, NoEffectOutlivesItsMap)
{
    Ref<SceneObject> looping = Play(smoke);
    SceneObject& car = MakeObject("Car");
    Ref<SceneObject> attached = Show(effects->Play(hit, Ref<SceneObject>(car)));
    // One effect stands free and one hangs on a car, because both kinds must go. The car itself
    // stays, so the attached one can't have vanished along with it.
    effects->RemoveAllEffects();
    Run(2);   // the attached one comes back late
    EXPECT_FALSE(looping);
    EXPECT_FALSE(attached);
    EXPECT_TRUE(Play(smoke));
}

TEST_F(EffectsTest, UnknownEffectsAreNone)
{
    EXPECT_FALSE(Play(-1));
    EXPECT_FALSE(Play(99));
}

TEST_F(EffectsTest, ThePoolThatCannotWaitServesOnceItsTemplateHasLoaded)
{
    Ref<EffectPool> pool = New<EffectPool>(muzzle, *effects);
    // This pool answers at once, so before the template has loaded it has nothing to give. Later
    // two rents in a row must yield two different copies, and a returned copy is the next one out.
    EXPECT_FALSE(pool->Rent());
    RunUntil([&] { return !pool->IsEmpty(); });
    Ref<PoolableEffect> first = pool->Rent(), second = pool->Rent();
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    EXPECT_TRUE(second->Here().IsActive());
    pool->Return(*first);
    EXPECT_EQ(pool->Rent(), first);
}

TEST_F(EffectsTest, ABrokenTableGivesErrorsAndNoObjects)
{
    Ref<Effects> broken = MakeObject("Broken").Add<Effects>();
    auto row = [](int id, const char* name) { return New<FXEffect>(id, name, std::vector<FXQualityMapper>()); };
    // Each row serves one error: id 0 appears twice, id 1 is left out, id 2 has no file, and id 7
    // is too high for a table of four rows.
    broken->SetResources({row(0, "Smoke"), row(0, "Dust"), row(2, "Missing"), row(7, "Hit")});
    Expect("Effect 'Dust/Common/Dust' already added to dictionary! ID: 0");
    // The first row with an id wins: Smoke keeps id 0, and Dust is reported and dropped.
    EXPECT_EQ(Show(broken->Instantiate(0, {1, 2, 3}, {}))->Name, "Smoke");
    EXPECT_FALSE(Show(broken->Play(7, Vec3(), Rotation()))) << "beyond the table";
    Expect("Effect 1 is not found");   // logged, besides failing the request
    // Each of these must do both, report its own message and give no object. Id 7 counts as beyond
    // the table even though a row names it.
    for (auto [id, error] : {std::pair(1, "Effect 1 is not found"), {7, "Too much effects"},
             {2, "Effect 2 was not found; Path: 'Missing/Common/Missing'"}})
    {
        Expect(error);
        EXPECT_FALSE(Show(broken->InstantiateResource(id, {}, {})));
    }
    Expect("Play hit: BigGun; material: null");
    EXPECT_FALSE(Show(broken->Play(ShellNames::BigGun, nullptr, {}, Vec3::Up)));
}

TEST_F(EffectsTest, OnlyTheMasterCreatesTheObjectsOfASynchronisedTable)
{
    Ref<Effects> shared = Services::Project().Create("SharedEffects")->Get<Effects>();
    // No room has been created yet, so the synchronised table makes nothing. The same call
    // succeeds further down, once an offline room exists.
    EXPECT_FALSE(Show(shared->Instantiate(0, {}, {})));

    rooms->SetFactory(New<PrefabPool>());
    rooms->SetOffline(true);
    rooms->Create({});
    Ref<SceneObject> flare = Show(shared->Instantiate(0, {1, 2, 3}, {}));
    ASSERT_TRUE(flare);
    EXPECT_EQ(flare->Position(), Vec3(1, 2, 3));
    // A plain local copy would pass the checks above as well, so the id is what tells that the
    // object is shared.
    EXPECT_NE(flare->Get<SharedView>()->Id(), 0);
}

TEST(FXEffectTest, TheFolderFollowsQualityAndMap)
{
    const Json description = *Json::Parse(R"({ "id": 0, "resource": "Dust", "qualityMapper": {
        "Low": { "locationMapper": { "Winter": {} } }, "High": {} } })");
    // Fills the effect through its own Fields, from parsed text, so no object or template is
    // needed.
    FXEffect effect;
    FieldContext context("test");
    FieldSource source(description, context, "effect");
    FieldList fields(source);
    effect.Fields(fields);
    EXPECT_EQ(effect.Path(), "") << "without a service";
    Ref<FakeEffects> service = New<FakeEffects>();
    effect.Init(service);

    // Level 1 isn't listed in the description and falls back to Common. Winter is listed under Low
    // alone, yet its folder is used at levels 1 and 2 too. Desert is listed nowhere and adds no
    // folder, so at level 2 the path is just Dust/High/Dust.
    for (auto [level, location, path] : {std::tuple(0, FXLocation::Common, "Dust/Low/Dust"),
             {1, FXLocation::Common, "Dust/Common/Dust"}, {1, FXLocation::Winter, "Dust/Common/Winter/Dust"},
             {2, FXLocation::Winter, "Dust/High/Winter/Dust"}, {2, FXLocation::Desert, "Dust/High/Dust"}})
    {
        // The level is global and the location comes from the service. Both change after Init, so
        // the path must be worked out at each call and not remembered.
        Quality::SetLevel(level);
        service->location = location;
        EXPECT_EQ(effect.Path(), path);
    }
}
