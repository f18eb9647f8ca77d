/*
 * Checks camouflages, body kits and decals as they are loaded from assets and scenes, and the
 * hangar vehicles that are found by the id in their name. Most tests write small resource files
 * first and then load or create them, so the files must be complete before that call. References
 * to objects and meshes turn empty when their target is gone, and the tests use this to see what
 * has been removed or unloaded.
 */
#include "engine/meshes/Mesh.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/economy/kits/Bodykit.h"
#include "game/economy/kits/BodykitInEditor.h"
#include "game/economy/kits/StandardCamouflageEntity.h"
#include "game/economy/showroom/HangarVehiclesHolder.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/economy/HangarVehicle.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeMainData.h"

using namespace engine;
using namespace KV;

namespace
{
class KitsTest : public GameTest
{
protected:
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
};
}

TEST_F(KitsTest, ACamouflageHasColoursForEachLandscape)
{
    Write("resources/Kits.assets.json", R"({ "Two": { "StandardCamouflageEntity": { "name": "Two", "previews": [],
        "colorSets": [{ "location": "Desert", "colors": [{ "propertyKey": "_CamColor", "color": "#FF0000" }] },
            { "location": "Winter", "colors": [{ "propertyKey": "_CamColor", "color": "#00FF00" }] }] } },
        "None": { "StandardCamouflageEntity": {} } })");
    Ref<StandardCamouflageEntity> two = Resources::Load<StandardCamouflageEntity>("Kits/Two");
    EXPECT_TRUE(two->HasCamoTypes());
    EXPECT_EQ(two->GetColorSet(FXLocation::Desert).Get("_CamColor"), Colour::Red);
    EXPECT_EQ(two->GetColorSet(FXLocation::Winter).Get("_CamColor"), Colour::Green);
    // There is no set for Grass, so the first one in the list serves instead, and its colour is
    // red. Without any set the result is empty, as the second asset shows.
    EXPECT_EQ(two->GetColorSet(FXLocation::Grass).Get("_CamColor"), Colour::Red);

    Ref<StandardCamouflageEntity> none = Resources::Load<StandardCamouflageEntity>("Kits/None");
    EXPECT_FALSE(none->HasCamoTypes());
    EXPECT_TRUE(none->GetColorSet(FXLocation::Desert).IsEmpty());
}

TEST_F(KitsTest, AColourSetWithoutItsOwnPreviewShowsTheGeneralOne)
{
    Write("resources/Previews.sprites.json", R"({ "General": {}, "Desert": {} })");
    Write("resources/Kits.assets.json", R"({ "Two": { "StandardCamouflageEntity": { "name": "Two",
        "previews": ["Previews/General", "Previews/Desert"], "colorSets": [{}, {}] } } })");
    Ref<StandardCamouflageEntity> two = Resources::Load<StandardCamouflageEntity>("Kits/Two");
    Expect("Camo 'Two' has not got preview '2'");
    // The first preview is the general one, and the set 0 takes the one after it. The list ends
    // there, so 1 and 2 fall back to the general preview.
    for (const auto& [set, preview] : {std::pair(0, "Desert"), {1, "General"}, {2, "General"}})
        EXPECT_EQ(two->GetSpritePreview(set)->AssetName, preview) << set;
}

TEST_F(KitsTest, ABodyKitReadsBackFromWhatItWrites)
{
    BodykitInEditor& kit = Make<BodykitInEditor>();
    kit.id = 7;
    kit.isVip = true;
    kit.lifetime = 1.5;
    kit.rofGain = 0.25f;
    kit.pricesToGroups = {{500, PriceCurrency::Silver}, {5, PriceCurrency::Gold}};
    BodykitInEditor& copy = Make<BodykitInEditor>();
    // The values go through text and back, so the comparison also covers how they are written and
    // parsed.
    copy.LoadFromDictionary(*Json::Parse(kit.ToDictionary().Write()));
    EXPECT_EQ(copy.ToDictionary().Write(), kit.ToDictionary().Write());
    EXPECT_EQ(copy.pricesToGroups, kit.pricesToGroups);
    // A value of the wrong type is no error here: the two prices held before are dropped, and the
    // rest of the entry is still read.
    copy.LoadFromDictionary(*Json::Parse(R"({ "id": 3, "pricesToGroups": "none" })"));
    EXPECT_EQ(copy.id, 3);
    EXPECT_TRUE(copy.pricesToGroups.empty());
}

TEST_F(KitsTest, HangarVehiclesAreFoundByTheIdInTheirName)
{
    // The first vehicle is inactive and must be found nevertheless. The second has no number in
    // front, so it only causes the error line.
    Write("resources/Cars.object.json", R"({ "HangarVehiclesHolder": {}, "children": [
        { "name": "12_a_fox", "active": false, "HangarVehicle": {} }, { "name": "fox_a", "HangarVehicle": {} }] })");
    Expect("fox_a does not begin with a vehicle's id");
    Services::Active().Create("Cars");
    Ref<HangarVehicle> fox = HangarVehiclesHolder::GetByIdOrDefault(12);
    ASSERT_TRUE(fox);
    EXPECT_EQ(fox->TechnicalName(), "fox");
    EXPECT_FALSE(HangarVehiclesHolder::GetByIdOrDefault(13));

    // The technical name is the third part of the object's name. With only two parts there is an
    // error line and an empty result.
    fox->Here().Name = "12_a";
    Expect("Wrong template name <12_a>!");
    EXPECT_EQ(fox->TechnicalName(), "");

    // A second holder does not take over: it is gone after the next frame, and the id still leads
    // to the vehicle of the first.
    Ref<SceneObject> second = Services::Active().Create("Cars");
    Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(HangarVehiclesHolder::GetByIdOrDefault(12), fox);
}

TEST_F(KitsTest, ADecalIsDefinedInAScene)
{
    Write("resources/Star.object.json", R"({ "DecalInEditor": { "id": 30, "isVip": true, "speedGain": 0.5,
        "pricesToGroups": [{ "currency": "Gold", "value": 5 }] } })");
    const DecalInEditor& definition = *Services::Active().Create("Star")->Get<DecalInEditor>();
    const Json row = definition.ToDictionary();
    // The field is called isVip in the scene but vip in the row that is written.
    EXPECT_TRUE(row["vip"].Bool());
    EXPECT_EQ(definition.pricesToGroups, (std::vector<Price>{{5, PriceCurrency::Gold}}));
    const Ref<IDecal> decal = New<Decal>(definition);
    EXPECT_EQ(New<Decal>(*decal)->ID(), 30);
    EXPECT_FALSE(decal->IsVip() || decal->IsHidden());
}

TEST_F(KitsTest, ASwitcherHoldsItsGeometryWhileItIsActive)
{
    Write("resources/Dustline/HangarVehicles/12_a_fox.object.json", R"({ "position": [9, 9, 9], "children": [
        { "name": "Body", "position": [0, 1, 0], "DrawnMesh": { "mesh": "./body" } }, { "name": "Gun" }] })");
    Write("resources/Dustline/HangarVehicles/body.mesh.json",
        R"({ "paint": "#FFFFFF", "parts": [{ "box": [1, 1, 1], "color": "paint" }] })");
    Write("resources/Dustline/HangarVehicles/Tank_ComingSoon.object.json", R"({ "children": [{ "name": "Mesh" }] })");
    // The three vehicles stand for three cases: a prefab of its own name, the common one for
    // vehicles that are coming soon, and none at all, which gives the error line announced below.
    Write("resources/Cars.object.json", R"({ "children": [
        { "name": "12_a_fox", "HangarVehicle": {}, "HangarVehiclesSwitcher": {} },
        { "name": "13_a_owl", "HangarVehicle": { "isComingSoon": true }, "HangarVehiclesSwitcher": {} },
        { "name": "14_a_elk", "HangarVehicle": {}, "HangarVehiclesSwitcher": {} }] })");
    Expect("There is no tank prefab at Dustline/HangarVehicles/14_a_elk");
    Ref<SceneObject> cars = Services::Active().Create("Cars");
    Frame();
    SceneObject& fox = *cars->Find("12_a_fox");
    EXPECT_EQ(cars->Find("13_a_owl")->Get<HangarVehicle>()->Body()->Name, "Mesh");
    // The prefab's own position of 9, 9, 9 is not taken over. Its parts lie as if its root stood
    // at the origin.
    EXPECT_EQ(fox.Get<HangarVehicle>()->Body()->Position(), (Vec3{0, 1, 0}));
    const Ref<Mesh> mesh = fox.Get<HangarVehicle>()->BodyMesh();

    // Switching off one vehicle must not unload the mesh, as the first is still active. Only when
    // the whole group is off do the geometry and the mesh go, after a frame.
    cars->Find("13_a_owl")->SetActive(false);
    Frame();
    EXPECT_TRUE(mesh) << "the other vehicle still needs it";
    cars->SetActive(false);
    Frame();
    EXPECT_EQ(fox.ChildCount(), 0);
    EXPECT_FALSE(mesh);

    // Announced anew, because the vehicle without a prefab looks for it again when it is switched
    // on. The children are back at once, without a frame between.
    Expect("There is no tank prefab");
    cars->SetActive(true);
    EXPECT_EQ(fox.ChildCount(), 2);
    EXPECT_TRUE(fox.Get<HangarVehicle>()->BodyMesh());
}

TEST(HangarController, ConvertsUnixTime)
{
    // The fraction is cut off and not rounded: 1.9 seconds give 1.
    EXPECT_EQ(HangarController::DateTimeToUnixTimeStamp({1, 900'000'000}), 1);
    EXPECT_EQ(HangarController::UnixTimeStampToDateTime(86400), (WallTime{86400, 0}));
}
