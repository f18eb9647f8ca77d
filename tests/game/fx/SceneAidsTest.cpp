/*
 * Checks components that scenes and authors attach to objects: clip events, spinners, particles,
 * lamps, outlines, sounds, shadow distances, decals and gizmos. Each test but the one for
 * conversions builds its object from JSON text and then reads the object's state from outside.
 * Many let time pass first, with run lengths that place the checks between two changes. The runs
 * add up within a test, so altering one moves the later checks too.
 */
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/input/Keyboard.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Light.h"
#include "engine/render/Particles.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/ClipPlayer.h"
#include "game/fx/authoring/SpeedTreeBillboardConverter.h"
#include "game/fx/destruction/CrashObject.h"
#include "game/fx/destruction/CrashTriggerBase.h"
#include "game/fx/distance/BillboardsSO.h"
#include "game/fx/distance/ImpostorRenderer.h"
#include "game/fx/gizmos/GizmoView.h"
#include "game/fx/ground/PseudoMeshGenerator.h"
#include "game/fx/ground/SimpleDecal.h"
#include "game/fx/materials/CarOutline.h"
#include "game/fx/materials/MeshFXProcessor.h"
#include "game/fx/particles/FxCollectionHolder.h"
#include "game/fx/particles/ParticleSystemWrapper.h"
#include "game/fx/sounds/AudioSourceInsert.h"
#include "game/fx/sounds/SoundControllerBase.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "tests/game/fx/FxTest.h"

using namespace engine;
using namespace KV;

/// Components that scenes, clips and authors use, and that no shipped map needs yet.
using SceneAidsTest = FxTest;

TEST_F(SceneAidsTest, TheEventsOfAClipDriveTheScenery)
{
    // Each event names a component and a method on the stage itself, and the children show by
    // being active or not what has been called. The empty second entry of AnimObjects must not
    // keep the first from playing Wave.
    SceneObject& stage = Build(R"({
        "ClipPlayer": { "clips": { "Show": { "length": 2, "events": [
            { "at": 0.2, "call": "CrashObject.Crash" }, { "at": 0.4, "call": "EventPath.EventVideo" },
            { "at": 0.6, "call": "CrashTriggerShot.ReceiveShot" }, { "at": 0.8, "call": "AudioSourceInsert.Play" }] } } },
        "CrashObject": { "defaultVersion": "Whole", "crashVersion": "Broken" },
        "Breakable": { "explosion": "Props/DustPuff" },
        "EventPath": { "EnableObject": ["On"], "DisableObject": ["Off"],
            "AnimObjects": [{ "ComponentAnimation": "On", "NameAnimation": "Wave" }, {}] },
        "CrashTriggerShot": { "crashableObjects": ["Scrap"] },
        "SoundSource": { "clip": "Audio/Impacts/Rocket" }, "AudioSourceInsert": { "source": ".", "channel": "Crash" },
        "children": [{ "name": "Whole" }, { "name": "Broken", "active": false }, { "name": "Off" },
            { "name": "On", "active": false, "ClipPlayer": { "clips": { "Wave": { "length": 9 } } } },
            { "name": "Scrap", "extends": "styles/things/scrap" }] })");
    stage.Get<ClipPlayer>()->Play("Show");
    // Puts the checks at 0.1, 0.3, 0.5 and 0.7 seconds, midway between the events at 0.2, 0.4 and
    // 0.6. Each check therefore sees one change more: Whole gives way to Broken, Off to On, and
    // then Scrap goes.
    Run(0.1);
    for (const char* expected : {"Whole Off Scrap ", "Broken Off Scrap ", "Broken On Scrap ", "Broken On "})
    {
        std::string active;
        stage.ForEachChild([&](SceneObject& child) { active += child.IsActive() ? child.Name + " " : ""; });
        EXPECT_EQ(active, expected);
        // The sound is due at 0.8, after the last of these checks.
        EXPECT_FALSE(stage.Get<AudioSourceInsert>()->IsPlayedRecently());
        Run(0.2);
    }
    EXPECT_TRUE(stage.Find("On")->Get<ClipPlayer>()->IsPlaying("Wave"));
    EXPECT_TRUE(stage.Get<SoundSource>()->IsPlaying());
    EXPECT_TRUE(stage.Get<Breakable>()->explosion);
    // The loop ends at 0.9 and the sound began at 0.8. This run leads to 19.8 seconds after the
    // sound and the next to 20.2, so a sound counts as recent for about 20 seconds.
    Run(19.7);
    EXPECT_TRUE(stage.Get<AudioSourceInsert>()->IsPlayedRecently());
    Run(0.4);
    EXPECT_FALSE(stage.Get<AudioSourceInsert>()->IsPlayedRecently());
}

TEST_F(SceneAidsTest, SpinnersTurnAboutTheirOwnAxes)
{
    // Roller and RotatorTransform are given no values, so their 20 degrees a second, backwards for
    // Roller, are the defaults.
    const std::tuple<const char*, Vec3, float> cases[] = {{R"("SpinningObject": { "speed": 90 })", Vec3::Up, 90},
        {R"("Roller": {})", Vec3::Right, -20}, {R"("RotatorTransform": {})", Vec3::Up, 20}};
    for (auto [component, axis, degrees] : cases)
    {
        // The tilted start makes the object's axes differ from the world's. The expected turn is
        // multiplied on the right of the start, which makes it a turn about the object's own axis.
        SceneObject& spinner = Build(R"({ "rotation": [30, 0, 40], )" + std::string(component) + " }");
        Rotation start = spinner.Turn();
        Run(1);
        EXPECT_LT(Angle(spinner.Turn(), start * Rotation::About(axis, degrees)), 2) << component;
    }
}

TEST_F(SceneAidsTest, AnAuthorTriesOutAPhasedEffect)
{
    SceneObject& bench = Build(R"({
        "EffectController": { "Root": "Fx", "Start": "Fx/Start", "Main": "Fx/Main", "End": "Fx/End" },
        "FxCollectionHolder": { "fxLists": [{ "fxName": "Dust", "fxPartLists": [
            { "fxEnum": "End", "prefab": "Props/DustPuff", "SpawnPoints": [{ "point": "Car" }] }] }] },
        "children": [{ "name": "Car" },
            { "name": "Fx", "Particles": {}, "EffectMover": { "target": "Car" }, "ParticleSystemWrapper": {}, "children": [
                { "name": "Start", "Particles": { "burst": 1 } },
                { "name": "Main", "Particles": { "rate": 20, "loop": true, "color": ["#FF0000CC"] } },
                { "name": "End", "Particles": { "burst": 1 } }] }] })");
    Particles &main = *bench.Find("Fx/Main")->Get<Particles>(), &end = *bench.Find("Fx/End")->Get<Particles>();
    bench.Find("Car")->SetPosition({1, 2, 3});
    // A starts the main phase, and S stops it and starts the end. The second A shows that the
    // effect can begin again after it has ended.
    for (Key key : {Key::A, Key::S, Key::A})
    {
        Keyboard::Set(key, true);
        Run(0.1);
        // The key is let go for a frame, so that the next round is a new press.
        Keyboard::Set(key, false);
        Frame();
        EXPECT_EQ(main.IsPlaying(), key == Key::A);
        EXPECT_EQ(end.IsPlaying(), key == Key::S);
    }
    // The effect must stand where its target, the car, was moved to.
    EXPECT_EQ(bench.Find("Fx")->Position(), (Vec3{1, 2, 3}));
    // The point written as a name in the text must have become the child itself.
    EXPECT_EQ(
        bench.Get<FxCollectionHolder>()->fxLists.at(0).fxPartLists.at(0).SpawnPoints.at(0).point, bench.Find("Car"));

    // The colour's alpha is CC, 204 / 255 = 0.8. Asking for a half twice must give 0.4 both times,
    // not 0.2, and 1 brings back 0.8.
    for (float share : {0.5f, 0.5f, 1.f})   // always a share of the first alpha
    {
        bench.GetBelow<ParticleSystemWrapper>(Inactive::Skip)->SetChildrenAlpha(share);
        EXPECT_NEAR(main.StartColour().a, 0.8f * share, 0.001);
    }
}

TEST_F(SceneAidsTest, ALampPulsesBetweenItsRangesAndRestsWhenTheyAreEqual)
{
    Ref<Light> pulsing =
        Build(R"({ "Light": {}, "PulsingRangeLight": { "minRange": 2, "maxRange": 6 } })").Get<Light>();
    Ref<Light> steady = Build(R"({ "Light": {}, "PulsingRangeLight": { "minRange": 3, "maxRange": 3 } })").Get<Light>();
    // Read at 2, 4, 6 and 8 seconds, the lamp is halfway up, at its widest, halfway down and at
    // its narrowest: one pulse from 2 to 6 and back takes 8 seconds. The steady lamp has no span
    // to cross and must stay at exactly 3.
    for (float reach : {4.f, 6.f, 4.f, 2.f})
    {
        Run(2);
        EXPECT_NEAR(pulsing->Reach, reach, 0.1);
        EXPECT_EQ(steady->Reach, 3);
    }
}

TEST_F(SceneAidsTest, ChimneysSmokeInBursts)
{
    // Work and silence make a cycle of 3 seconds. With a life of 0.1, the smoke of the working
    // time is gone well before the check in the silence.
    Ref<Particles> smoke = Build(R"({ "Particles": { "rate": 100, "life": 0.1, "loop": true },
        "ParticleBreaker": { "workTime": 2, "silenceTime": 1 } })")
                               .Get<Particles>();
    // Half a second puts the checks at 0.5, 1.5, 2.5 and so on, clear of the changes at 2, 3 and
    // 5.
    Run(0.5);
    for (bool smokes : {true, true, false, true, true, false})
    {
        EXPECT_EQ(smoke->IsPlaying(), smokes) << Time().Time();
        Run(1);
    }
}

TEST_F(SceneAidsTest, ACarIsPreparedForOutlines)
{
    SceneObject& car =
        Build(R"({ "CarOutline": { "_materialsForAdding": ["Edgeglow/TargetMask", "Edgeglow/TargetFill"] },
        "MeshFXProcessor": {}, "children": [{ "name": "A", "DrawnMesh": { "mesh": "Models/Props/plank" } },
            { "name": "B", "DrawnMesh": { "mesh": "Models/Props/can" } }] })");
    std::vector<Ref<DrawnMesh>> parts = car.AllBelow<DrawnMesh>(Inactive::Skip);
    // The smoothed normals are written to the tangents, one for each vertex, and this is where the
    // checks below look for them.
    car.Get<MeshFXProcessor>()->GenerateSmoothNormals();
    const MeshData& plank = parts[0]->TheMesh()->Data();
    ASSERT_EQ(plank.Tangents.size(), plank.Vertices.size());
    for (size_t i = 0; i < plank.Vertices.size(); ++i)   // corners at one place widen the same way: no gaps
        for (size_t j = 0; j < i; ++j)
            EXPECT_TRUE(
                plank.Vertices[i].Position != plank.Vertices[j].Position || plank.Tangents[i] == plank.Tangents[j]);

    CarOutline& outline = *car.Get<CarOutline>();
    outline.Reset();
    // When the routine starts, one of the two parts gets both materials, which makes the sum 2.
    // The other gets its own in the short run that follows.
    outline.RunRoutine(outline.CreateMaterialsCor());
    EXPECT_EQ(parts[0]->ExtraMaterials.size() + parts[1]->ExtraMaterials.size(), 2u);   // one renderer a frame
    Run(0.1);
    EXPECT_EQ(parts[1]->ExtraMaterials.size(), 2u);
    outline.DeleteAdditionalMaterials();
    EXPECT_TRUE(parts[0]->ExtraMaterials.empty() && parts[1]->ExtraMaterials.empty());
}

TEST_F(SceneAidsTest, AVehiclesOwnSourceFadesInAndOut)
{
    SceneObject& car = Build(R"({ "SoundControllerTankVN": {} })");
    auto sound = car.Get<SoundControllerTankVN>()->SetAudioSource(
        Resources::Load<SoundClip>("Audio/Engines/LightIdle"), true, 0.8f, {});
    // The number is a speed in volume per second, not a length of time: at 1 the volume is 0.4
    // after 0.4 seconds and then stops at its ceiling of 0.8.
    sound->Play(1);
    Run(0.4);
    EXPECT_NEAR(car.Get<SoundSource>()->Volume, 0.4, 0.05);
    Run(1);
    EXPECT_NEAR(car.Get<SoundSource>()->Volume, 0.8, 0.03);
    // At a speed of 2, falling from 0.8 takes 0.4 seconds, so the sound still plays after 0.3 and
    // is over after 0.5.
    sound->Stop(2);
    Run(0.3);
    EXPECT_TRUE(sound->IsPlaying());
    Run(0.2);
    EXPECT_FALSE(sound->IsPlaying());
}

TEST_F(SceneAidsTest, TheShadowDistanceIsRestoredWithItsSwitcher)
{
    // Gives the switcher a known value to put back. Its own 400 must hold as soon as it is built,
    // and the 30 must be back a frame after it is destroyed.
    Quality::SetShadowDistance(30);
    SceneObject& switcher = Build(R"({ "ShadowDistanceSwitcher": {} })");
    EXPECT_EQ(Quality::ShadowDistance(), 400);
    Destroy(switcher);
    Frame();
    EXPECT_EQ(Quality::ShadowDistance(), 30);
}

TEST_F(SceneAidsTest, AnotherQualityLevelBringsItsOwnShadowDistance)
{
    constexpr int medium = 1, high = 2;
    // Starts on a level other than the component's own, so that the first step of the loop is a
    // real change.
    Quality::SetLevel(high);
    Build(R"({ "ShadowDistance": { "qualityName": "Medium", "shadowDistance": 44 } })");
    Frame();
    // At Medium the component sets its 44; at High the distance must be that level's own, which is
    // 0 here. The return to Medium shows that the component acts again each time its level comes.
    for (auto [level, metres] : {std::pair(medium, 44), {high, 0}, {medium, 44}})
    {
        Quality::SetLevel(level);
        // The test sends the event itself after changing the level, so that whatever listens for
        // it hears of the change before the distance is read.
        Dispatcher::SendLocalEvent(EventId::QualityLevelChanged, EventInfo_I());
        EXPECT_EQ(Quality::ShadowDistance(), metres);
    }
}

TEST_F(SceneAidsTest, TheGroundOfDecalsIsRebuiltOnlyBeforeTheSceneRuns)
{
    Ref<PseudoMeshGenerator> ground = Build(R"({ "PseudoMeshGenerator": {},
        "children": [{ "name": "Ground", "layer": "Terrain", "DrawnMesh": { "mesh": "Models/Props/dune" } }] })")
                                          .Get<PseudoMeshGenerator>();
    ground->RecreateCombinedMesh();
    EXPECT_FALSE(ground->isValid());   // it has no layer yet
    // Reset supplies the layer, and from then on the generator is valid.
    ground->Reset();
    EXPECT_TRUE(ground->isValid());
    // After this frame the scene is running, so the next rebuild must be refused with the expected
    // message.
    Frame();
    Expect("Creating combined mesh disabled");
    ground->RecreateCombinedMesh();
}

TEST_F(SceneAidsTest, AConversionNamesShippedCards)
{
    Ref<SpeedTreeBillboardConverter> converter = Resources::Load<SpeedTreeBillboardConverter>("Cards/Conversion");
    ASSERT_EQ(converter->data.size(), 2u);
    for (const auto& [rotated, source, impostor] : converter->data)
        EXPECT_EQ(int(impostor->meshes.size()), source->frameCount);
}

TEST_F(SceneAidsTest, ADecalsBoundsHoldItsTurnedBox)
{
    // A quarter turn about the vertical swaps width and depth: a scale of 2, 1, 4 gives bounds of
    // 4, 1, 2 about the same centre. The check below adds both errors, so either one can fail it.
    Bounds box = Build(R"({ "position": [10, 0, 0], "rotation": [0, 90, 0], "scale": [2, 1, 4], "SimpleDecal": {} })")
                     .Get<SimpleDecal>()
                     ->GetBounds();
    EXPECT_LT(Distance(box.Centre(), {10, 0, 0}) + Distance(box.Size(), {4, 1, 2}), 0.001f);
}

TEST_F(SceneAidsTest, GizmosShowOnlyInAGizmoViewAndSomeOnlyWhenSelected)
{
    // The flag tells whether the gizmo shows without its object being selected.
    const std::tuple<const char*, bool> cases[] = {{R"({ "WindSettings": {} })", true}, {R"({ "SkyDome": {} })", true},
        {R"({ "extends": "styles/things/deadTree" })", true}, {R"({ "SimpleDecal": {} })", false},
        {R"({ "AnimCurve": { "_generalSettings": "Props/GrowBack" } })", false}, {R"({ "PointCloud": {} })", false},
        {R"({ "GPUInstancing": { "instParams": "Scatter/Settings", "instances": "Scatter/SaltYardGrass" } })", false}};
    auto shows = [&] { return !CameraView(*camera, 1).Sprites.empty(); };
    for (auto [text, showsUnselected] : cases)
    {
        SceneObject& object = Build(text);
        // Nothing may be drawn before a gizmo view exists. This also shows that the cases before
        // left no sprites behind.
        EXPECT_FALSE(shows()) << text;
        GizmoView& view = MakeObject("Gizmos", object).Add<GizmoView>();
        EXPECT_EQ(shows(), showsUnselected) << text;
        view.Selection = object;
        EXPECT_TRUE(shows()) << text;
        // Switched off so that its gizmos don't show up in the first check of the next case.
        object.SetActive(false);
    }
}
