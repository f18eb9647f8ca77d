/*
 * Makes the data of a game with many vehicles and consumables: the server's options, a player's
 * profile and the asset tables. All three number their entries from 1 up to the same limits, so an
 * id in one finds its counterpart in the others.
 */
#include "bench/game/LargeGame.h"

#include "tests/game/data/ServerOptions.h"

using namespace engine;

namespace
{
/// Entries like the server's own, with ids from 1 on.
Json Repeated(const Json& list, int count)
{
    Json repeated = Json::List();
    for (int id = 1; id <= count; ++id)
    {
        // Goes round the list, which must not be empty: of three entries, id 1 copies the second
        // and id 3 the first. The copy then gets its own id, so ids stay unique.
        Json entry = list.Items()[id % list.Count()];
        entry.Set("id", id);
        repeated.Add(std::move(entry));
    }
    return repeated;
}
}

std::string LargeOptions()
{
    Json options = ServerOptions();
    Json& catalogue = At(options, "TavroData");
    catalogue.Set("tavro", Repeated(catalogue["tavro"], largeVehicles));
    catalogue.Set("consumables", Repeated(catalogue["consumables"], largeConsumables));
    // Every consumable is offered for every vehicle, the largest case, and its first price names
    // all of them too.
    Json all = Json::List();
    for (int id = 1; id <= largeVehicles; ++id)
        all.Add(id);
    for (Json& consumable : catalogue.At("consumables").Items())
    {
        consumable.Set("units", all);
        At(consumable, "prices/0").Set("units", all);
    }
    return options.Write();
}

Json LargeProfile()
{
    Json vehicles = Json::Object();
    for (int id = 1; id <= largeVehicles; ++id)
    {
        Json items = Json::List();
        // The items get ids from the vehicle's own: vehicle 1 carries 3, 4, 5, 9 and 10. Slots 8
        // and 9 have type 1, the others type 2.
        for (int slot : {2, 3, 4, 8, 9})
            items.Add(Json::Object({{"slotId", slot}, {"id", id + slot}, {"count", 5}, {"deathTime", 0},
                {"slotType", slot < 8 ? 2 : 1}, {"autoRefill", true}}));
        // The key is the id as text and must match "tankId".
        vehicles.Set(std::to_string(id),
            Json::Object({{"tankId", id}, {"status", 3}, {"battlesCount", 7}, {"awaitedModule", "None"},
                {"moduleReadyTime", 0}, {"moduleLevels", Json::Object({{"Cannon", 1}, {"Tracks", 2}, {"Armor", 0}})},
                {"consumables", items}, {"autoRefill", Json::Object({{"2", true}})}}));
    }
    return Json::Object({{"NickName", "Fox"}, {"Gold", 5}, {"Silver", 7}, {"Experience", 1500}, {"LastVisit", 0},
        {"CurrentTank", 1}, {"TutorialIndex", 2}, {"DoubleExpTavro", Json::List()},
        {"IndividualProductions", Json::List()}, {"Tavro", vehicles}});
}

void WriteLargeAssets(const std::filesystem::path& folder, const char* vehicles, const char* consumables)
{
    auto write = [&](const char* table, const char* component, int count) {
        std::filesystem::path file = folder / (std::string(table) + ".assets.json");
        // A table's name may contain folders, which have to exist before the file is opened.
        std::filesystem::create_directories(file.parent_path());
        Json assets = Json::Object();
        for (int id = 1; id <= count; ++id)
            assets.Set(std::to_string(id), Json::Object({{component, Json::Object({{"id", id}})}}));
        std::ofstream(file) << assets.Write();
    };
    write(vehicles, "VehicleHangar", largeVehicles);
    write(consumables, "ConsumableEntity", largeConsumables);
    std::ofstream(folder / "DataContainer.object.json") << R"({ "DataContainer": {} })";
}
