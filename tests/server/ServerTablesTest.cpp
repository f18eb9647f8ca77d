/*
 * Checks the content tables in two ways. The fixture's test puts a misspelt name into a private
 * copy of a table and expects Start() to throw an error that names the file, the field and the
 * value. The other tests need no server: they read the shipped JSON files and check that they fit
 * together, the rewards of tasks with the price of a new one, and the server's items with the
 * game's assets.
 */
#include "engine/base/Files.h"
#include "game/interfaces/progression/Difficulty.h"
#include "tests/server/ServerTest.h"

using namespace engine;

/// The tables in content/server/, as developers of content write them.
class ServerTablesTest : public ServerTest
{
};

TEST_F(ServerTablesTest, AMisspeltNameKeepsTheServerFromStarting)
{
    // Describes one mistake: the table, a function that finds the list in it, the field to spoil
    // and the end of the expected error.
    struct Case
    {
        const char* table;
        std::function<Json&(Json&)> entries;
        const char* field;
        const char* error;
    };
    // The return type must be spelled out. Without it the lambda would return a copy, and the
    // change would never reach the table.
    auto tasks = [](Json& rules) -> Json& { return rules.At("dailyTasks"); };
    auto buffs = [](Json& options) -> Json& { return options.At("TavroData").At("buffs"); };
    const Case cases[] = {
        {"rules", tasks, "action", "rules.json: there is no action \"Misspelt\""},
        {"rules", tasks, "difficulty", "rules.json: there is no difficulty \"Misspelt\""},
        {"options", buffs, "impactType", "options.json: there is no impactType \"Misspelt\""},
    };
    for (const auto& [table, entries, field, error] : cases)
    {
        Json original;
        EditTable(table, [&](Json& all) {
            original = all;
            // Spoils the last entry, so a check that stops early in the list would miss it.
            entries(all).Items().back().Set(field, "Misspelt");
        });
        try
        {
            Start();
            ADD_FAILURE() << "it started in spite of a misspelt " << field;
        }
        catch (const std::exception& thrown)
        {
            EXPECT_TRUE(std::string(thrown.what()).ends_with(error)) << thrown.what();
        }
        // Puts the table back, so that the next case has one mistake only. EditTable() keeps
        // working on the same copy.
        EditTable(table, [&](Json& all) { all = original; });
    }
}

namespace
{
Json Read(const char* file) { return Json::Parse(ReadFile(file).value()).value(); }
}

TEST(ShippedTablesTest, ANewTaskIsWorthItsPriceAndNoRowOfThemBringsGold)
{
    const Json rules = Read("content/server/rules.json"), options = Read("content/server/options.json");
    const std::vector<Json>& products = options["DonateCatalog"].Items();
    // The result is dereferenced at once, so the catalog must keep a product with this id.
    const Json& pack = *std::ranges::find(products, Json("silver_10000"), [](const Json& each) { return each["id"]; });
    // The exchange rate by which silver rewards are measured. If the pack gave 10000 silver for 50
    // gold, it would be 200.
    const double silverPerGold = pack["prices"].Items().front()["value"].Number() / pack["price"]["value"].Number();
    for (auto difficulty : Members<KV::Difficulty>())
    {
        // The prices are listed in the order of the enum. A list that is too short throws here.
        const double price = rules["newTaskGold"].Items().at(size_t(difficulty)).Number();
        double gold = 0, tasks = 0;
        for (const Json& task : rules["dailyTasks"].Items())
            if (task["difficulty"].Text() == NameOf(difficulty))
            {
                const Json& reward = task["reward"]["prices"]["0"];
                const bool paysGold = reward["currency"].Text() == "Gold";
                // A reward must be worth half as much again as the price. At a price of 10 gold
                // and 200 silver per gold, that is 15 gold or 3000 silver.
                EXPECT_GE(reward["value"].Number() / (paysGold ? 1 : silverPerGold), 1.5 * price) << task.Write();
                gold += paysGold ? reward["value"].Number() : 0;
                ++tasks;
            }
        // Keeps players from earning gold by buying new tasks: on average a task may bring no more
        // gold than it costs. Four tasks at 10 gold may bring 40 together.
        EXPECT_LE(gold, tasks * price) << NameOf(difficulty);
    }
}

TEST(ShippedTablesTest, EveryItemOfTheServerIsKnownToTheGame)
{
    const Json assets = Read("content/resources/Entities/Consumables.assets.json");
    const Json options = Read("content/server/options.json");
    std::set<int> known;
    // The assets are nested by name and then by type, and the id is in the innermost object.
    for (const auto& [name, asset] : assets.Members())
        for (const auto& [type, entity] : asset.Members())
            known.insert(entity["id"].Int());
    for (const Json& item : options["TavroData"]["consumables"].Items())
        EXPECT_TRUE(known.contains(item["id"].Int()))
            << item["name"].Text() << " has no entry in Consumables.assets.json, so the shop doesn't show it";
}
