#include "engine/resources/Resources.h"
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
    EXPECT_EQ(two->GetColorSet(FXLocation::Grass).Get("_CamColor"), Colour::Red);

    Ref<StandardCamouflageEntity> none = Resources::Load<StandardCamouflageEntity>("Kits/None");
    EXPECT_FALSE(none->HasCamoTypes());
    EXPECT_TRUE(none->GetColorSet(FXLocation::Desert).IsEmpty());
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
    copy.LoadFromDictionary(*Json::Parse(kit.ToDictionary().Write()));
    EXPECT_EQ(copy.ToDictionary().Write(), kit.ToDictionary().Write());
    EXPECT_EQ(copy.pricesToGroups, kit.pricesToGroups);
    copy.LoadFromDictionary(*Json::Parse(R"({ "id": 3, "pricesToGroups": "none" })"));
    EXPECT_EQ(copy.id, 3);
    EXPECT_TRUE(copy.pricesToGroups.empty());
}

TEST_F(KitsTest, HangarVehiclesAreFoundByTheIdInTheirName)
{
    Write("resources/Cars.object.json", R"({ "HangarVehiclesHolder": {}, "children": [
        { "name": "12_a_fox", "active": false, "HangarVehicle": {} }, { "name": "fox_a", "HangarVehicle": {} }] })");
    Expect("fox_a does not begin with a vehicle's id");
    Services::Active().Create("Cars");
    Ref<HangarVehicle> fox = HangarVehiclesHolder::GetByIdOrDefault(12);
    ASSERT_TRUE(fox);
    EXPECT_EQ(fox->TechnicalName(), "fox");
    EXPECT_FALSE(HangarVehiclesHolder::GetByIdOrDefault(13));

    fox->Here().Name = "12_a";
    Expect("Wrong template name <12_a>!");
    EXPECT_EQ(fox->TechnicalName(), "");

    Ref<SceneObject> second = Services::Active().Create("Cars");
    Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(HangarVehiclesHolder::GetByIdOrDefault(12), fox);
}

TEST(HangarController, ConvertsUnixTime)
{
    EXPECT_EQ(HangarController::DateTimeToUnixTimeStamp({1, 900'000'000}), 1);
    EXPECT_EQ(HangarController::UnixTimeStampToDateTime(86400), (WallTime{86400, 0}));
}
