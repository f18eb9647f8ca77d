/*
 * Checks how the server's JSON becomes linked vehicles, buffs, consumables and module tables. One
 * test compares the server's own catalogue with its source entry by entry; most others use Small,
 * a tiny catalogue with uneven entries that bring out defaults, conversions and links. The refusal
 * tests change one place in Small and expect the whole build to throw std::invalid_argument.
 * ResponseParser and TankModuleInfos are tested apart, without a catalogue.
 */
#include "tests/game/data/CatalogueTest.h"

#include "game/core/json/JsonPrefs.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Settings.h"
#include "game/data/catalogue/ModuleInfosImport.h"
#include "game/data/catalogue/ResponseParser.h"
#include "game/data/catalogue/TankModuleInfos.h"
#include "game/interfaces/battle/CritZoneType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;
using namespace KV;

namespace
{
/// Two vehicles, a buff that ends another, and a consumable.
Json Small()
{
    // Parsed anew on each call, so a test may change its copy freely. The entries are uneven: ids
    // are numbers or texts, type and currency names differ in case, one upgrade is null, one
    // consumable level is a mere text and one price is empty. EntriesAreLinkedAndDefaultsHold
    // tells what becomes of them.
    return *Json::Parse(R"({
        "buffs": [
            {"id": 1, "buffType": "HP", "destroyBuffs": ["2"], "settings": [
                {"setting": 1, "value": {"min": 0, "current": 4, "max": 4}},
                {"setting": 1, "level": 3, "isVip": true, "value": {"min": 0, "current": 9, "max": 9}},
                {"setting": 1, "level": 3, "value": {"min": 0, "current": 6, "max": 6}}]},
            {"id": 2, "buffType": 25}],
        "tankModulesInfo": [{
            "speedupPrices": [5, 10], "inventionTime": [1, 5],
            "cannonInfo": {"type": "Cannon", "primaryParameter": "Damage", "priceRatio": 1.5, "prices": [100, 250]},
            "reloaderInfo": {"type": "reloader", "primaryParameter": "RoF", "secondaryParameter": "Damage"}}],
        "tavro": [
            {"id": 7, "tankName": "Fox", "unlockUnits": [8], "price": {"currency": "gold", "value": 12.5},
             "tankGroup": 1000000000, "sellPrice": {}, "researchPrice": {},
             "settings": [{"setting": 2, "value": {"min": 100, "current": 110, "max": 120}}],
             "cannonUpgrades": [{"primaryGain": 20, "price": 1999.9}, {"primaryGain": 40}],
             "reloaderUpgrades": [null, {"primaryGain": 3, "secondaryGain": 10}]},
            {"id": 8, "price": {}, "sellPrice": {}, "researchPrice": {}, "cannonUpgrades": [], "reloaderUpgrades": []}],
        "consumables": [
            {"id": 3, "name": "Kit", "units": [8, "7"], "buffs": [1], "blockingBuffs": [2], "critZonesTypes": [0, 4],
             "lifetime": 2.9999, "levels": ["x", {"level": 1, "unlockCost": {"silver": 0, "gold": 5}}],
             "prices": [{"units": [7], "price": {"currency": "Silver", "value": 30}}, {}]}]})");
}
}

// Expected values are read from the source itself, so most of these checks follow the catalogue
// when its content changes.
TEST_F(CatalogueTest, TheServersOwnIsReadWhole)
{
    Json source = ServerOptions()["TavroData"];
    Ref<UnitsDB::UnitsDB> db = Build(source);

    EXPECT_EQ(db->Buffs().size(), source["buffs"].Count());
    for (const Json& entry : source["tavro"].Items())
    {
        Ref<UnitsDB::Unit> unit = db->GetUnit(entry["id"].Int());
        EXPECT_EQ(unit->Name(), entry["tankName"].Text());
        EXPECT_EQ(unit->Settings().Count(), int(entry["settings"].Count()));
        EXPECT_EQ(unit->Unlocks().size(), entry["unlockUnits"].Count());
        EXPECT_EQ(unit->BuyPrice()->AmountWhole(), entry["price"]["value"].Whole());
        // A fixed number, not one from the source: every vehicle must have four levels of armor.
        EXPECT_EQ(unit->GetUpgrades(ModuleType::Armor).Length(), 4);
    }
    for (const Json& entry : source["consumables"].Items())
    {
        Ref<UnitsDB::IConsumable> consumable = db->GetConsumable(entry["id"].Int());
        EXPECT_EQ(consumable->Units().size(), source["tavro"].Count()) << "its \"units\" should name every vehicle";
        EXPECT_EQ(
            consumable->Prices().at(0).Price()->AmountWhole(), entry["prices"].Items()[0]["price"]["value"].Whole());
    }
}

TEST_F(CatalogueTest, EntriesAreLinkedAndDefaultsHold)
{
    Ref<UnitsDB::UnitsDB> db = Build(Small());

    UnitsDB::Unit& fox = *db->GetUnit(7);
    // Vehicle 8 stands after vehicle 7 in the list, so a link may point forward to an entry that
    // comes later.
    EXPECT_EQ(fox.Unlocks(), std::vector{db->GetUnit(8)});
    // The source says 1000000000, which is brought down to 100.
    EXPECT_EQ(fox.Group(), 100) << "a search for a battle weighs all groups up to it";
    EXPECT_EQ(fox.BuyPrice()->ToString(), "Gold: 12.5");
    // An upgrade price names no currency and counts as silver, and its fraction is cut off: 1999.9
    // becomes 1999.
    EXPECT_EQ(fox.GetUpgrades(ModuleType::Cannon).GetPrice(0)->ToString(), "Silver: 1999");
    EXPECT_EQ(fox.GetMaxLevelDamage(), 150);
    UnitsDB::Unit& other = *db->GetUnit(8);
    // Vehicle 8 has little more than an id, empty prices and empty lists, so the next four checks
    // show the defaults.
    EXPECT_EQ(other.Name(), "no_name");
    EXPECT_TRUE(other.IsHidden());
    EXPECT_EQ(other.Status(), Status::Locked);
    EXPECT_EQ(other.BuyPrice()->ToString(), "Silver: 0");
    // An unknown id gives an empty reference here and does not throw.
    EXPECT_FALSE(db->GetUnit(9));

    // The second table spells its type "reloader" in small letters and is still recognised.
    EXPECT_EQ(db->Modules()->ModulesTypes(), (std::vector{ModuleType::Cannon, ModuleType::Reloader}));
    // Index 1 is the second price, multiplied by the table's ratio: 250 * 1.5 = 375.
    EXPECT_EQ(db->Modules()->GetModule(ModuleType::Cannon).GetPrice(1)->ToString(), "Silver: 375.0");

    UnitsDB::IBuff& buff = db->GetBuff(1);
    // The source has the id as the text "2", and the link is made all the same.
    EXPECT_EQ(buff.DestroyBuffs().at(0)->Id(), 2);
    EXPECT_TRUE(buff.IsLocal());
    EXPECT_FALSE(db->GetBuff(2).IsLocal());

    UnitsDB::IConsumable& kit = *db->GetConsumable(3);
    // The order of the source, 8 before 7, is kept, and the text "7" counts as an id.
    EXPECT_EQ(kit.Units(), (std::vector{db->GetUnit(8), db->GetUnit(7)}));
    EXPECT_EQ(kit.CritZonesTypes(), (std::vector{CritZoneType::ChassisFL, CritZoneType::Tower}));
    // The source counts hours and the catalogue whole seconds: 2.9999 * 3600 = 10799.64, cut to
    // 10799.
    EXPECT_EQ(kit.Lifetime(), 10799);
    EXPECT_EQ(kit.BlockBuffs().at(0)->Id(), 2);
    EXPECT_EQ(kit.Prices().at(0).Price()->ToString(), "Silver: 30");
    // The empty entry is kept as a price without currency, so the list is as long as in the
    // source.
    EXPECT_EQ(kit.Prices().at(1).Price()->ToString(), "None: 0");
    // The text "x" is no level and is dropped, which leaves one.
    ASSERT_EQ(kit.Levels().size(), 1u);
    // A cost of 0 is left out: of silver 0 and gold 5 only the gold remains.
    ASSERT_EQ(kit.Levels()[0]->Price().size(), 1u);
    EXPECT_EQ(kit.Levels()[0]->Price()[0]->ToString(), "Gold: 5");
}

// The buff has three values for the same setting: 4 without a level, 6 for level 3 and 9 for level
// 3 with premium. A request takes the premium value if there is one, and otherwise the plain value
// of the same level.
TEST_F(CatalogueTest, LevelsFallBackToThoseWithoutPremium)
{
    Json entry = Small()["buffs"].Items()[0];
    UnitsDB::Buff buff(entry);
    auto duration = [](const Ref<Settings>& set) { return (*set)[Setting::Duration]->Current(); };

    EXPECT_EQ(buff.Settings()[Setting::Duration]->Current(), 4);
    EXPECT_EQ(duration(buff.GetSpecificSettings(3, true)), 9);
    EXPECT_EQ(duration(buff.GetSpecificSettings(3, false)), 6);
    // Level 0 means the settings without a level. They have no premium variant, so the plain 4 is
    // returned, while GetVipSettings, which does not fall back, returns nothing.
    EXPECT_EQ(duration(buff.GetSpecificSettings(0, true)), 4);
    EXPECT_FALSE(buff.GetVipSettings(0, true));
    Expect("try get null settings for level 2 and vip=True");
    // Level 2 has no settings of either kind. The caller gets an empty set, not null, and the miss
    // is logged.
    EXPECT_EQ(buff.GetSpecificSettings(2, true)->Count(), 0);

    buff.GetSpecificSettings(0, false)->Add(Setting::Duration, Clamper(50));   // a copy
    EXPECT_EQ(buff.Settings()[Setting::Duration]->Current(), 4);
}

TEST_F(CatalogueTest, ABadEntryIsRefusedWithTheWhole)
{
    // One change to Small: the place, the JSON text put there and the exact message of the
    // exception.
    struct Case
    {
        const char* path;
        const char* value;
        const char* error;
        // Such a message is also written to the log, so the loop has to announce it with Expect
        // before the build.
        bool isLogged = false;   // by the catalogue itself
    };
    // Numbers in a path count from zero within a list: "buffs/1/id" is the id of the second buff,
    // and setting it to 1 makes it a duplicate of the first.
    const Case cases[] = {
        {"tankModulesInfo", "7", "UnitsDB: summary data does not contain 'tankModulesInfo'!", true},
        {"tavro", "null", "UnitsDB: summary data does not contain 'tavro'!", true},
        {"consumables", "{}", "UnitsDB: summary data does not contain 'consumables'!", true},
        {"buffs/1/id", "1", "UnitsDB: Dublicate buff 1", true},
        {"buffs/0/destroyBuffs", "[5]", "buff 1 ends the unknown buff 5"},
        {"tankModulesInfo/0/reloaderInfo/type", "\"Cannon\"", "two module tables are for the Cannon"},
        {"tavro/1/id", "7", "UnitsDB: Dublicate unit 7", true},
        {"tavro/0/unlockUnits", "[9]", "vehicle 7 opens the unknown vehicle 9"},
        {"tavro/1/cannonUpgrades", "null", "vehicle 8 has no list \"cannonUpgrades\""},
        {"tavro/0/cannonUpgrades", "[5]", "the list of module levels contains 5"},
        {"buffs/1", "5", "the list of buffs contains 5"},
        {"consumables/0/buffs", "[6]", "UnitsDB: Buff with id '6' not found!", true},
        {"consumables/0/units", "null", "consumable 3 has no list \"units\""},
        {"consumables/0/prices", "null", "consumable 3 has no list \"prices\""},
        {"consumables/0/prices/0", "\"free\"", "a price of consumable 3 is \"free\""},
        {"consumables/0/critZonesTypes", "[[]]", "a list of ids contains []"},
    };
    for (const Case& example : cases)
    {
        // Adds the path to any failure below, since all cases share the same lines.
        SCOPED_TRACE(example.path);
        Json source = Small();
        At(source, example.path) = *Json::Parse(example.value);
        if (example.isLogged)
            Expect(example.error);
        try
        {
            Build(source);
            // Reached only when Build has not thrown. An exception of another type is not caught
            // below and fails the test as well.
            ADD_FAILURE() << "it was taken";
        }
        catch (const std::invalid_argument& refusal)
        {
            EXPECT_STREQ(refusal.what(), example.error);
        }
    }
}

TEST_F(CatalogueTest, ASettingWithoutANameIsRefused)
{
    for (const char* path : {"buffs/0/settings/0", "tavro/0/settings/0"})
    {
        Json source = Small();
        At(source, path).Remove("setting");
        // Announced inside the loop, because each of the two builds logs the error once.
        Expect("Setting name not found!");
        EXPECT_THROW(Build(source), std::invalid_argument) << path;
    }
}

TEST_F(CatalogueTest, AResponseIsParsedListByList)
{
    // The results follow the order of the parser's lists, not that of the response: two numbers,
    // one flag, two prices, a list and an object, seven values in all. A missing number becomes 0
    // and a missing price an empty value.
    const ResponseParser parser{{"a", "missing"}, {"b"}, {"price", "missing"}, {"list"}, {"object"}};
    const ValueList values = parser.Parse(JsonPrefs(*Json::Parse(
        R"({"a": 3, "b": true, "price": {"currency": "gold", "value": 7}, "list": [1], "object": {"x": 2}})")));
    ASSERT_EQ(values.size(), 7u);
    EXPECT_EQ(ValueList(values.begin(), values.begin() + 3), (ValueList{3, 0, true}));
    EXPECT_EQ(values[3].As<CurrencyValue>()->ToString(), "Gold: 7");
    EXPECT_TRUE(values[4].IsEmpty());
    EXPECT_EQ(values[5].As<Json>().Write(), "[1]");
    EXPECT_EQ(values[6].As<Json>().Write(), R"({"x":2})");
}

// Unlike an unknown buff, which makes the build fail, an unknown vehicle in a consumable's "units"
// is only logged. The others keep their order.
TEST_F(CatalogueTest, AVehicleThatIsUnknownToAConsumableIsPassedOver)
{
    Json source = Small();
    At(source, "consumables/0/units") = *Json::Parse("[7, 99, 8]");
    Expect("UnitsDB: Can't find unit with ID 99 when load consumable 3 Kit");
    Ref<UnitsDB::UnitsDB> db = Build(source);
    EXPECT_EQ(db->GetConsumable(3)->Units(), (std::vector{db->GetUnit(7), db->GetUnit(8)}));
}

TEST_F(CatalogueTest, ModuleTablesComeFromTheServerToo)
{
    Ref<TankModuleInfos> infos = MakeObject("Modules").Add<TankModuleInfos>();
    // The call is static and throws until tables have been loaded, so this check has to come
    // before the import.
    EXPECT_THROW(TankModuleInfos::GetQuickDeliveryPrice(1), std::logic_error);   // no tables yet
    Json source = *Json::Parse(R"({"speedupPrices": [10, 30], "inventionTime": [60, 240]})");
    // Adds a table for each type under its name in small letters, such as "cannonInfo" for
    // "Cannon".
    for (const char* type : {"Cannon", "Armor", "Engine", "Tracks", "Reloader"})
        source.Set(Lower(type) + "Info",
            *Json::Parse(R"({"type": ")" + std::string(type) +
                R"(", "primaryParameter": "Damage", "secondaryParameter": "None", "priceRatio": 1.5, "prices": [100, 251]})"));
    ImportComponentsModuleInfos(*infos, Json::Object({{"tables", Json::List({source})}}), "tables");
    ImportComponentsModuleInfos(*infos, Json::Object(), "tables");   // loads nothing

    // 251 * 1.5 = 376.5, cut to 376.
    EXPECT_EQ(TankModules::modules->Get(ModuleType::Engine).GetPrice(1), 376);
    // The four results fit one rule: take the first invention time that covers the time asked for,
    // then its share of the matching price, rounded up. 30 of 60 at price 10 gives 5, and 31 gives
    // 5.17, so 6. 61 passes the first limit and counts against 240 at price 30: 7.625, so 8. The
    // smallest time still costs 1.
    EXPECT_EQ(TankModuleInfos::GetQuickDeliveryPrice(0.01f), 1);
    EXPECT_EQ(TankModuleInfos::GetQuickDeliveryPrice(30), 5);
    EXPECT_EQ(TankModuleInfos::GetQuickDeliveryPrice(31), 6);
    EXPECT_EQ(TankModuleInfos::GetQuickDeliveryPrice(61), 8);

    Json written = infos->ToDictionary();
    // The reloader table was set last in the source but is written as the fourth member, so the
    // written order does not follow the source.
    EXPECT_EQ(written.Members()[3].first, "reloaderInfo");
    infos->LoadFromDictionary(written);
    EXPECT_EQ(infos->ToDictionary(), written);

    // A table with nothing but its type is refused, and the tables loaded before must survive the
    // attempt.
    source.Set("tracksInfo", *Json::Parse(R"({"type": "tracks"})"));
    EXPECT_THROW(infos->LoadFromDictionary(source), std::invalid_argument);
    EXPECT_EQ(infos->ToDictionary(), written);   // unchanged
}
