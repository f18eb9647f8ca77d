/*
 * Checks the import of JSON entries into vehicles and body kits, which are matched by an id in the
 * object's name. Both imports run on the same names and must agree.
 */
#include "game/economy/showroom/ComponentImport.h"

#include "game/economy/kits/BodykitInEditor.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/economy/HangarVehicle.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct ComponentImportTest : GameTest
{
    const Json data = *Json::Parse(R"({ "broken": [7], "list": [
        { "id": 3, "position": 30 }, { "id": 4, "position": 40 }, { "id": 5, "position": 50 }, { "position": 9 }] })");
};

TEST_F(ComponentImportTest, TheIdInAnObjectsNameChoosesItsEntry)
{
    // The id counts at the beginning or the end of a name, not in the middle. A name without one
    // takes the entry that has no id, hence 9; an id without an entry, such as 6, leaves the
    // position at 0.
    const std::pair<const char*, int> cases[] = {
        {"3_fox", 30}, {"fox_4", 40}, {"fox", 9}, {"fox_5_red", 0}, {"6_elk", 0}};
    std::vector<Ref<HangarVehicle>> vehicles;
    std::vector<Ref<BodykitInEditor>> kits;
    for (auto [name, position] : cases)
    {
        vehicles.push_back(Make<HangarVehicle>(name));
        kits.push_back(Make<BodykitInEditor>(name));
    }
    ImportComponentsVehicleInfo(vehicles, data, "list");
    ImportComponentsBodykitInEditor(kits, data, "list");
    for (size_t i = 0; i < kits.size(); ++i)
    {
        EXPECT_EQ(vehicles[i]->Info()->position, cases[i].second) << cases[i].first;
        EXPECT_EQ(kits[i]->position, cases[i].second) << cases[i].first;
    }
}

TEST_F(ComponentImportTest, BadInputStopsTheImport)
{
    const Ref<BodykitInEditor> kit = Make<BodykitInEditor>("3_fox");
    // Both names carry the id 3, and such a duplicate is refused.
    EXPECT_THROW(ImportComponentsBodykitInEditor({kit, Make<BodykitInEditor>("owl_3")}, data, "list"), std::exception);
    EXPECT_THROW(ImportComponentsBodykitInEditor({kit}, data, "broken"), std::exception);
    Expect("corrupted in key 'missing'");
    ImportComponentsBodykitInEditor({kit}, data, "missing");
    // The entry for 3 holds 30, so a position of 0 shows that the refused imports above have not
    // changed the kit either.
    EXPECT_EQ(kit->position, 0);
}
}
