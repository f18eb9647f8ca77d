/*
 * Checks how things look by numbers instead of pictures: mesh data, material values, draw calls
 * and which objects are active. Most tests build a small object from template text in an empty
 * scene, drive it through its interface or by running frames, and read the result. The fake
 * services are members, so they exist before SetUp runs, and tests set their fields to steer the
 * code. One test reads the shipped unit and shell files directly and compares cars with each
 * other.
 */
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/PostVolume.h"
#include "engine/render/Quality.h"
#include "engine/render/ground/GroundLine.h"
#include "engine/resources/Resources.h"
#include "game/core/bus/Message.h"
#include "game/fx/ground/PseudoMeshGenerator.h"
#include "game/fx/ground/Skidmarks.h"
#include "game/fx/materials/Outline.h"
#include "game/fx/materials/OutlinerSO.h"
#include "game/fx/world/ActivatorByQuality.h"
#include "game/fx/world/SkyDome.h"
#include "game/interfaces/fx/IPostProcessing.h"
#include "game/interfaces/fx/ISkidmarksPoint.h"
#include "game/interfaces/fx/IVehicleMarker.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeUnitBehaviour.h"
#include "tests/game/fx/FxTest.h"

using namespace engine;
using namespace KV;

namespace
{
class LooksTest : public FxTest
{
protected:
    void SetQuality(int level)
    {
        // The level is set before anybody is told, since a listener that looks it up on the event
        // would otherwise see the old one. The event and the options message are both sent, as
        // subscribers may listen to either.
        Quality::SetLevel(level);
        Dispatcher::SendLocalEvent(EventId::QualityLevelChanged, EventInfo_I());
        options->Event(Message::SettingsChanged, {GameSettingsParameter::Quality});
    }

    Ref<FakeOptions> options = Fake<FakeOptions>();
    Ref<FakeInput> input = Fake<FakeInput>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeBattleController> battle = Fake<FakeBattleController>();
};
}

TEST_F(LooksTest, TracksFollowAWheelBreakAtAJumpAndAreAbsentAtLow)
{
    SceneObject& marks = Build(R"({ "DrawnMesh": {}, "Skidmarks": { "maxMarks": 32 } })");
    // The wheel's template names no marks, so the battle has to offer them before the first Draw.
    battle->skidmarks = marks.Get<Skidmarks>();
    SceneObject& wheel = Build(R"({ "SkidmarksPoint": {} })");
    auto drive = [&](int steps) {
        for (int step = 0; step < steps; ++step)
        {
            wheel.SetPosition(wheel.Position() + Vec3::Forward * 0.2f);
            wheel.Get<ISkidmarksPoint>()->Draw();
            Frame();
        }
        return marks.Get<DrawnMesh>()->TheMesh()->Data();
    };
    // 50 steps of 0.2 bring the wheel to z 10. About 20 triangles are ten quads, so a section is
    // about one unit long and several steps share it.
    MeshData track = drive(50);
    EXPECT_NEAR(track.Box.Size().x, 0.225f, 0.001);
    EXPECT_NEAR(track.Box.Max.z, 10, 0.01);
    EXPECT_NEAR(double(track.Triangles()), 20, 2);

    // Leaving the ground and touching it again has to begin a new track. Without that break, one
    // quad would stretch from z 10 to the wheel's new place at 20.
    for (bool isOnGround : {false, true})
        wheel.Get<ISkidmarksPoint>()->SetGround(isOnGround);
    wheel.SetPosition({0, 0, 20});
    track = drive(50);
    // A section has four vertices, and the first and third lie at its two ends. The limit leaves
    // room for a section of about one unit but not for the jump of ten.
    for (size_t quad = 0; quad < track.Vertices.size(); quad += 4)
        EXPECT_LT(Distance(track.Vertices[quad].Position, track.Vertices[quad + 2].Position), 1.3f);

    // The wheel goes from z 30 to 90. At most 32 marks of two triangles each are kept, which makes
    // 64, and at one unit a mark they reach back to about z 58.
    track = drive(300);   // the oldest sections give way
    EXPECT_LE(track.Triangles(), 64u);
    EXPECT_GT(track.Box.Min.z, 55);

    // At level 0 another 20 steps must add nothing, so the box stays exactly as it was.
    SetQuality(0);
    EXPECT_EQ(drive(20).Box, track.Box);
}

TEST_F(LooksTest, AnAddedOutlinerWaitsToBeSwitchedOn)
{
    DrawnMesh& body =
        *Build(R"({ "DrawnMesh": { "mesh": "/bundles/units/02/body", "switchedOn": false } })").Get<DrawnMesh>();
    const Ref<OutlinerSO> outliner = Resources::Load<OutlinerSO>("Edgeglow/Target_Outliner");
    Outline::AddOutliner(body, outliner);
    EXPECT_FALSE(body.Here().Get<Outline>());

    // Now that the body is on, adding attaches an Outline, but one that is switched off. The two
    // extra materials appear only when the Outline itself is switched on.
    body.SwitchOn(true);
    Outline::AddOutliner(body, outliner);
    EXPECT_TRUE(body.ExtraMaterials.empty());
    body.Here().Get<Outline>()->SwitchOn(true);
    EXPECT_EQ(body.ExtraMaterials.size(), 2u);
}

TEST_F(LooksTest, MarkingAddsTheOutlineOnceAndTheOwnCarKeepsItsSilhouette)
{
    SceneObject& car = Build(R"({ "VehicleMarker": {}, "children": [
        { "name": "carbody_paint", "extends": "styles/fx/outline", "DrawnMesh": { "mesh": "/bundles/units/02/body" } }] })");
    DrawnMesh& body = *car.GetBelow<DrawnMesh>(Inactive::Skip);
    Ref<IVehicleMarker> marker = car.Get<IVehicleMarker>();
    Ref<FakeUnitBehaviour> unit = New<FakeUnitBehaviour>();
    marker->Init(*unit);
    // One entry for each vertex, so Init has filled this set of coordinates completely.
    EXPECT_EQ(body.TheMesh()->Data().Uv[3].size(), body.TheMesh()->Data().Vertices.size());
    // Repeated so that anything left behind would add up: marking must give exactly two materials
    // each time, and unmarking must take both away.
    for (int i = 0; i < 100; ++i)
    {
        ASSERT_TRUE(body.ExtraMaterials.empty());
        marker->SetMarkedStatus(true);
        ASSERT_EQ(body.ExtraMaterials.size(), 2u);
        marker->SetMarkedStatus(false);
    }

    // The car is marked first and becomes the player's own afterwards. The second Init must not
    // add to what is there, so the count stays at two instead of growing to four.
    marker->SetMarkedStatus(true);
    unit->isMine = true;
    marker->Init(*unit);
    ASSERT_EQ(body.ExtraMaterials.size(), 2u);
    EXPECT_EQ(body.ExtraMaterials[0]->GetInt("_ZTest"), 4);
    EXPECT_EQ(body.ExtraMaterials[1]->GetInt("_ZTest"), 5);
}

TEST_F(LooksTest, AZoneLiesOnASlope)
{
    SceneObject& map = Build(R"({ "children": [
        { "name": "Zone", "extends": "styles/fx/zone" },
        { "name": "Ground", "layer": "Terrain", "rotation": [0, 0, 12], "MeshShape": {}, "DrawnMesh": { "mesh": "Models/World/saltYard" } },
        { "name": "A", "position": [-60, 0, -60] }, { "name": "B", "position": [60, 0, 60] },
        { "name": "Decals", "PseudoMeshGenerator": { "layerMask": ["Terrain"], "points": ["A", "B"] } }] })");
    Frame();
    const std::vector<Vec3>& rim = map.GetBelow<GroundLine>(Inactive::Skip)->Points();
    ASSERT_EQ(rim.size(), 64u);
    // The ring has radius 13 and must follow ground tilted by 12 degrees. At x 13 the slope gives
    // 13 * 0.2126, about 2.8, and the point may lie 1.3 above or below that.
    for (Vec3 point : rim)
    {
        EXPECT_NEAR(std::hypot(point.x, point.z), 13, 0.1);
        EXPECT_NEAR(point.y, point.x * std::tan(12 * toRadians), 1.3);
    }

    // The second round moves the zone from 0 to 30, so the decal must be cut from the ground anew
    // and not just be drawn at its old place.
    for (float x : {0.f, 30.f})
    {
        map.Find("Zone")->SetPosition({x, 0, 0});
        DrawCall decal = LookFrom({0, 40, -30})[0];
        const MeshData& mesh = decal.Shape->Data();
        EXPECT_EQ(decal.Look->GetVector("_Position").x, x);
        EXPECT_GT(mesh.Triangles(), 140u);   // the circle's area
        // Goes by the indices because only vertices that a triangle uses are drawn. Others may lie
        // anywhere.
        for (uint32_t index : mesh.Indices)
            EXPECT_LT(std::hypot(mesh.Vertices[index].Position.x - x, mesh.Vertices[index].Position.z), 19);
    }

    // Three indices don't fit the generator's own triangles. The call must report that and leave
    // the list untouched.
    std::vector<uint32_t> foreign{1, 2, 3};
    Expect("Triangles count don't match");
    PseudoMeshGenerator::instance().CropIndicesOutsideSphere(foreign, {}, 5);
    EXPECT_EQ(foreign, (std::vector<uint32_t>{1, 2, 3}));
}

TEST_F(LooksTest, TheSkyDomeSurroundsTheCamera)
{
    Build(R"({ "SkyDome": { "meshSkyDome": "Models/Props/dome#top", "domeHeight": 10, "flowRotate": 90 } })");
    Frame();
    DrawCall dome = LookFrom({5, 2, -3}).at(0);
    // The dome takes the camera's x and z, and its height of 10 is added to the camera's y: 2 + 10
    // = 12.
    EXPECT_EQ(dome.Pose.Position, (Vec3{5, 12, -3}));
    EXPECT_NEAR(dome.Look->GetFloat("_FogCrease"), 0.6561, 1e-4);
    const MeshData& mesh = dome.Shape->Data();
    // Finds the vertex whose normal points up the most. The coordinate sets run parallel to the
    // vertices, so its distance from the beginning is also its index there.
    auto top = std::ranges::max_element(mesh.Vertices, {}, [](const MeshVertex& vertex) { return vertex.Normal.y; });
    EXPECT_NEAR(mesh.Uv[1][size_t(top - mesh.Vertices.begin())].x, 0.05f, 0.002);
}

TEST_F(LooksTest, TheSkyDomeTurnsCounterClockwiseAndRemapsToShares)
{
    // Seen from the centre (1, 1), the point (3, 2) lies at (2, 1). A quarter turn
    // counter-clockwise makes that (-1, 2), and adding the centre gives (0, 3).
    EXPECT_LT(Length(SkyDome::RotateVector({3, 2}, {1, 1}, 90) - Vec2{0, 3}), 1e-5);
    // 15 is 5 of the 20 units between 10 and 30, hence a quarter. The empty range in the next
    // check must give 0 instead of a division by zero.
    EXPECT_FLOAT_EQ(SkyDome::Remap(15, 10, 30), 0.25f);
    EXPECT_EQ(SkyDome::Remap(15, 10, 10), 0);
}

TEST_F(LooksTest, ZoomBlursOnlyWhereTheOptionAllowsIt)
{
    Ref<IPostProcessingZoom> zoom = Build(R"({ "extends": "styles/fx/zoom" })").Get<IPostProcessingZoom>();
    // The calls are the same for both options, so only the option decides whether a weight of 0.5
    // becomes a blur of 0.5 or none. A weight of 0 must leave no trace in either case.
    for (auto [option, blur] : {std::pair(2, 0.5f), std::pair(-1, 0.f)})
    {
        options->postProc = option;
        zoom->SetDofEnabled(true);
        zoom->SetWeight(0.5f);
        EXPECT_EQ(PostVolume::Blended().Blur, blur);
        zoom->SetWeight(0);
        EXPECT_TRUE(PostVolume::Blended().IsNeutral());
    }
}

TEST_F(LooksTest, CuttersFollowTheQualityLevel)
{
    SceneObject& root = Build(R"({
        "QualityCutter": { "settings": [
            { "qualityLevel": 3, "objectsToEnable": ["Fallback"], "objectsToDisable": ["One", "Two"] },
            { "qualityLevel": 2, "objectsToEnable": ["Two"], "objectsToDisable": ["One", "Fallback"] },
            { "qualityLevel": 1, "objectsToEnable": ["One"], "objectsToDisable": ["Two", "Fallback"] }] },
        "QualityCutter2": { "objectsForQualityCheck": [{ "targetObject": "Middle", "minQuality": 1, "maxQuality": 2 }] },
        "children": [{ "name": "Fallback" }, { "name": "One" }, { "name": "Two" }, { "name": "Middle" },
            { "name": "Low", "ActivatorByQuality": {} }] })");
    Frame();
    // Indexed by level, with the names in the order of the children. The entry marked 3 applies at
    // level 0, and at level 3 the one marked 2 does, so entries aren't matched by equal numbers.
    // Middle is shown at 1 and 2, which means both of its bounds are included.
    const char* shown[] = {"Fallback Low ", "One Middle Low ", "Two Middle ", "Two "};
    // The order jumps from the lowest level to the highest and back, so an object left on or off
    // by an earlier level would show up.
    for (int level : {0, 3, 1, 2})
    {
        SetQuality(level);
        std::string active;
        root.ForEachChild([&](SceneObject& child) { active += child.IsActive() ? child.Name + " " : ""; });
        EXPECT_EQ(active, shown[level]);
    }
}

TEST_F(LooksTest, EachCarsGunHasItsOwnFlashReportAndTracer)
{
    // Resolves what a file extends, so that a value inherited from a shared file is compared as
    // well.
    auto read = [](const std::string& file) { return WithExtensions(*Files::ReadJson(file), file); };
    std::set<std::string> flashes, reports, tracers;
    for (const std::string& folder : Files::List("/bundles/units"))
    {
        std::string file = "/bundles/units/" + folder + "Battle.object.json";
        // Folders are listed with a slash at the end, which is why the path above needs none.
        // Plain files and units without a battle file are passed over.
        if (!folder.ends_with('/') || !Files::ReadJson(file))
            continue;
        const Json car = read(file);
        const Json shell = read("/bundles/shells/" + car["UnitOptions"]["shellName"].Text() + "Shell.object.json");
        // insert tells whether the value was new, so the second car with the same flash fails, and
        // the message names its folder. Comparing the written text covers the whole setting.
        EXPECT_TRUE(flashes.insert(car["EffectsSettingsSimple"]["effects"]["Shot"]["effect"].Write()).second) << folder;
        EXPECT_TRUE(reports.insert(car["SoundSettingsSimple"]["selectors"]["Shot"].Write()).second) << folder;
        EXPECT_TRUE(tracers.insert(shell["Trail"].Write()).second) << folder;
    }
    // If the list were empty or cars were skipped, the loop would pass with little compared. This
    // makes sure that at least ten took part.
    EXPECT_GE(flashes.size(), 10u);
}

TEST_F(LooksTest, SettingASubscribersDescriptionRenamesItsObject)
{
    ActivatorByQuality& activator = Make<ActivatorByQuality>("Bush");
    activator.SetDescription("Tree");
    EXPECT_EQ(activator.Here().Name, "Tree");
    EXPECT_EQ(activator.Description(), "[ActivatorByQuality] Tree");
}
