/*
 * Checks how the shop compares a camouflage or decal with what the vehicle already wears, and how
 * applying one changes the vehicle. The fixture adds three consumables to the catalogue by copying
 * an existing one, sends the result as a summary and marks the vehicle as bought.
 */
#include "game/core/text/TextTools.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "tests/game/data/GarageTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// The garage with camouflages 21 and 22, which raise the speed by 20 and 10 %, and decal 31, which raises it by 10 %.
class CamouflageTest : public GarageTest
{
protected:
    // Written in the constructor, which runs before SetUp, so that the entities are there when the
    // garage starts.
    CamouflageTest()
    {
        Write(
            "resources/Entities/Consumables+art.assets.json", R"({ "Sand": { "StandardCamouflageEntity": { "id": 21 } },
            "Night": { "StandardCamouflageEntity": { "id": 22 } }, "Star": { "DecalEntity": { "id": 31 } } })");
    }
    void SetUp() override
    {
        GarageTest::SetUp();
        Json catalogue = Catalogue();
        std::vector<Json>& items = catalogue.At("consumables").Items();
        // Serves as a pattern for the new items, so the catalogue must contain the id 20. It is a
        // copy because push_back may move the items and leave a reference dangling.
        Json paint = *std::ranges::find_if(items, [](const Json& item) { return item["id"].Int() == 20; });
        for (auto [id, slotType, share] : {std::tuple(21, 7, 0.2), std::tuple(22, 7, 0.1), std::tuple(31, 6, 0.1)})
        {
            paint.Set("id", id);
            paint.Set("slotType", slotType);
            paint.At("settings")
                .Items()[0]
                .Set("value", Json::Object({{"min", 0}, {"current", share}, {"max", share}}));
            items.push_back(paint);
        }
        SendSummary(catalogue);
        Vehicle(1)->ChangeStatus(Status::Bought);
    }
    /// The change that the shop shows for the selected vehicle, and the one without regard to what it wears.
    std::pair<float, float> Change(int id, Setting parameter)
    {
        // Both values are rounded to three digits, so that the tests can compare floats for
        // equality.
        for (const Ref<IUIParameter>& line : Definition(id).As<IUIConsumable>()->UIParameters())
            if (line->ParameterName() == parameter)
                return {Round(line->DeltaValue(), 3), Round(line->OrigDeltaValue(), 3)};
        ADD_FAILURE() << "no line for " << NameOf(parameter);
        return {};
    }
};
}

TEST_F(CamouflageTest, TheShopComparesWithWhatTheVehicleWears)
{
    using Pair = std::pair<float, float>;
    // The base speed is 50: 20 % of it is 10 and 10 % is 5.
    EXPECT_EQ(Change(21, Setting::MovingSpeed), Pair(10, 10));
    EXPECT_EQ(Change(31, Setting::MovingSpeed), Pair(5, 5));

    Vehicle(1)->InstalledConsumables().AddBySlot(0, Definition(21));
    // Camouflage 21 already gives 10. Changing to 22, which gives 5, therefore loses 5, while its
    // change on a bare vehicle is still 5.
    EXPECT_EQ(Change(21, Setting::MovingSpeed), Pair(0, 10));
    EXPECT_EQ(Change(22, Setting::MovingSpeed), Pair(-5, 5));
    EXPECT_EQ(Change(22, Setting::HP), Pair(0, 0));
    EXPECT_EQ(Change(31, Setting::MovingSpeed), Pair(5, 5));   // decals have a slot of their own
}

TEST_F(CamouflageTest, RaisesTheVehicleByAShareOfItsBaseValue)
{
    Ref<IUnitHangar> vehicle = Vehicle(1);
    // Raises the speed to 60 first, apart from its base of 50. The share is taken from the base,
    // so the result is 60 + 10 = 70; a share of the current value would give 72.
    vehicle->Settings()[Setting::MovingSpeed]->Set(Clamper(0, 60, 60));
    Definition(21)->Apply(*vehicle);
    EXPECT_EQ(vehicle->Settings()[Setting::MovingSpeed]->Max(), 70);
}
