/*
 * Sets up a small garage for the tests derived from GarageTest: three vehicles and six consumables
 * with simple numbers. The constructor writes the resource files, Install binds the services, and
 * SetUp sends the catalogue to the data container as if the server had answered. Ids and names
 * occur both in the files and in the catalogue, so a change to one usually needs the same change
 * in the other.
 */
#include "tests/game/data/GarageTest.h"

#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/log/LoggerHost.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/ServerDataType.h"

using namespace engine;
using namespace KV;

namespace
{
// One entry of a "settings" list. The number tells which property the three values belong to; Car,
// for example, puts its hp under 0, its damage under 2 and its speed under 6.
Json Parameter(int setting, float min, float current, float max)
{
    return Json::Object(
        {{"setting", setting}, {"value", Json::Object({{"min", min}, {"current", current}, {"max", max}})}});
}

Json PriceOf(const char* currency, int value) { return Json::Object({{"currency", currency}, {"value", value}}); }

// The prices follow from the id: vehicle 2 costs 2000 Silver, sells for 1000 and needs 200 Exp for
// research. Hp and speed have their current value as maximum, so only the damage has a range that
// the caller chooses.
Json Car(int id, const char* name, int status, float hp, float leastDamage, float damage, float mostDamage, float speed)
{
    // Makes one upgrade level for each gain, all at the price of 100.
    auto levels = [](std::vector<float> gains) {
        Json list = Json::List();
        for (float gain : gains)
            list.Add(Json::Object({{"primaryGain", gain}, {"price", 100}}));
        return list;
    };
    return Json::Object({{"id", id}, {"tankName", name}, {"tankGroup", 1}, {"status", status}, {"hidden", false},
        {"price", PriceOf("Silver", id * 1000)}, {"sellPrice", PriceOf("Silver", id * 500)},
        {"researchPrice", PriceOf("Exp", id * 100)}, {"maxSilverShells", 40}, {"maxGoldShells", 10},
        {"settings",
            Json::List({Parameter(0, 0, hp, hp), Parameter(2, leastDamage, damage, mostDamage),
                Parameter(6, 0, speed, speed), Parameter(42, 0, 5, 5)})},
        {"cannonUpgrades", levels({4, 8, 12})}, {"tracksUpgrades", levels({1, 2, 3})},
        {"armorUpgrades", levels({20, 40, 60})}});
}

// The selling price is half the price in whole numbers, so an item for 1 Gold sells for 0 and one
// for 2 Silver sells for 1.
Json Item(int id, const char* name, int type, int slotType, int impact, const char* currency, int price,
    std::vector<Json> settings)
{
    // The ids of all three vehicles in the catalogue, so each item fits each of them. A further
    // vehicle has to be added here too.
    Json all = Json::List({1, 2, 6});
    return Json::Object({{"id", id}, {"name", name}, {"description", ""}, {"type", type}, {"slotType", slotType},
        {"impactType", impact}, {"units", all}, {"settings", Json::List(settings)},
        {"prices",
            Json::List({Json::Object({{"units", all}, {"price", PriceOf(currency, price)},
                {"sellPrice", PriceOf(currency, price / 2)}})})}});
}
}

Json GarageTest::Catalogue()
{
    // Both lists have three entries, as many as the upgrade levels that Car gives to each module.
    Json modules = *Json::Parse(R"({"speedupPrices": [100, 60, 30], "inventionTime": [60, 60, 60],
        "cannonInfo": {"type": "Cannon", "primaryParameter": "Damage"},
        "tracksInfo": {"type": "Tracks", "primaryParameter": "IRCMRoF"},
        "armorInfo": {"type": "Armor", "primaryParameter": "Armor"}})");
    // Fox is the only vehicle that unlocks another, namely number 2, Badger. Its damage is also
    // the only one with a real range, from 10 to 30.
    Json fox = Car(1, "Fox", 9, 100, 10, 20, 30, 50);
    fox.Set("unlockUnits", Json::List({2}));
    return Json::Object({{"buffs", Json::List()}, {"tankModulesInfo", Json::List({modules})},
        {"tavro", Json::List({fox, Car(2, "Badger", 0, 200, 40, 40, 40, 40), Car(6, "Bear", 1, 300, 60, 60, 60, 30)})},
        {"consumables",
            Json::List({Item(1, "lead", 0, 1, 0, "Silver", 2, {Parameter(2, 0, 0, 0)}),
                Item(2, "hot", 0, 1, 0, "Gold", 1, {Parameter(2, 0.5, 0.5, 0.5)}),
                Item(11, "kit", 4, 2, 1, "Silver", 100, {Parameter(1, 0, 10, 10), Parameter(18, 0, 30, 30)}),
                Item(14, "tonic", 4, 3, 0, "Silver", 40, {Parameter(0, 0, 0.1, 0.1)}),
                Item(20, "paint", 4, 7, 0, "Silver", 500, {Parameter(6, 0, 0.2, 0.2)}),
                Item(40, "wheels", 4, 8, 0, "Silver", 500, {Parameter(6, 0, 0.1, 0.1)})})}});
}

// The files are written in the constructor so that they are in place before SetUp starts the
// services.
GarageTest::GarageTest()
{
    for (const char* name : {"_ProjectContext/MainData", "_ProjectContext/Profile", "System/HangarTutorial"})
    {
        // The path is relative, so the tests must run from the directory that holds "content".
        const std::filesystem::path shipped = std::string("content/resources/") + name + ".object.json";
        // The copy below does not create missing folders and throws without them. It also throws
        // if the target exists, so the folder must be fresh for each test.
        std::filesystem::create_directories(folder / shipped.parent_path());
        std::filesystem::copy(shipped, folder / shipped);
    }
    // Written here instead of copied, with no settings of its own.
    Write("resources/_ProjectContext/DataContainer.object.json", R"({ "DataContainer": {} })");
    Write("resources/Entities/HangarVehicles/GlobalMax.asset.json", R"({ "GlobalMaxSettings": { "maximalSettings": {
        "HP": 500, "Damage": 100, "MovingSpeed": 80, "BatteringDamage": 10 } } })");
    // The "*" entry refers to the GlobalMax file written just above, so the two paths must agree.
    Write("resources/Entities/HangarVehicles/Tavro.assets.json", R"({
        "*": { "VehicleHangar": { "globalMaxSettings": "Entities/HangarVehicles/GlobalMax" } },
        "Fox": { "VehicleHangar": { "name": "Fox", "id": 1 } },
        "Badger": { "VehicleHangar": { "name": "Badger", "id": 2, "defaultStatus": "Unlocked" } },
        "Bear": { "VehicleHangar": { "name": "Bear", "id": 6 } } })");
    // Unsold, with id 99, has no counterpart in the catalogue. It stands for an entity that the
    // server does not offer.
    Write("resources/Entities/Consumables.assets.json", R"({
        "Lead": { "ConsumableEntity": { "id": 1, "name": "lead" } },
        "Hot": { "ConsumableEntity": { "id": 2, "name": "hot" } },
        "Kit": { "ConsumableEntity": { "id": 11, "name": "kit" } },
        "Tonic": { "ConsumableEntity": { "id": 14, "name": "tonic" } },
        "Paint": { "ConsumableEntity": { "id": 20, "name": "paint" } },
        "Wheels": { "ConsumableEntity": { "id": 40, "name": "wheels" } },
        "Unsold": { "ConsumableEntity": { "id": 99, "name": "unsold" } } })");
}

void GarageTest::Install(Binder& bind)
{
    bind.Contract<IDataHandler>().FromInstance(dataHandler);
    bind.Contract<IGameData>().FromInstance(gameData);
    services.Bind(bind);
}

void GarageTest::SetUp()
{
    // Comes first, because the services asked for below are not available earlier.
    LinkTest::SetUp();
    mainData = Services::Project().Get<IMainData>();
    // The frame after it lets the message take effect before a test begins.
    SendSummary(Catalogue());
    Frame();
}

// Goes straight to the data container, without a request or a web server. A test can call it again
// with a changed catalogue to play a later answer.
void GarageTest::SendSummary(const Json& catalogue)
{
    // The catalogue is parsed here, so a mistake in its layout shows up before the container is
    // told anything.
    Ref<UnitsDB::UnitsDB> database =
        New<UnitsDB::UnitsDB>(catalogue, New<Logger::Host::LoggerHost>(New<Logger::ChannelOptions>("gameData")));
    Tell(*Services::Project().Get<IDataContainer>(), Message::ServerDataReceived,
        {ServerDataType::SummaryData, *Json::Parse(R"({"startAmount": 3, "slots": []})"), database, Json::List(),
            New<CurrencyValue>()});
}
