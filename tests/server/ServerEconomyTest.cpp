/*
 * Buys, sells, upgrades and orders things as a player would, and checks what each step costs him.
 * A test sends its requests through Do() or Trade() and compares the returned text, which holds
 * either the names of the changed profile fields in alphabetical order or an error. It then reads
 * balances and loads from profile. Some tests edit the tables first, and the fixture's Enter()
 * then gives them a fresh player. Time passes by adding to now. Steps within a test build on each
 * other, so a purchase put in between shifts the amounts expected after it.
 */
#include "game/interfaces/data/link/Status.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;

namespace
{

/// The ready player has 100000 silver, 1000 gold, 5000 experience points, 4 slots; vehicles 1, 2 and 3 are his, 6 can
/// be bought.
class ServerEconomyTest : public ServerPlayerTest
{
protected:
    // ReadyPlayers is set before Enter(), or the first player would come with a new player's
    // possessions instead of those listed above.
    ServerEconomyTest()
    {
        options.ReadyPlayers = true;
        Enter();
    }

    // Several lines joined by commas travel in one request and are accepted or refused together.
    std::string Trade(DataKey key, int vehicle, const std::string& lines)
    {
        return Do(key, {{"unitId", std::to_string(vehicle)}, {"json", "[" + lines + "]"}});
    }

    // A positive count buys and a negative one sells. Requests that put an item into another place
    // send 0.
    static std::string Line(int item, int slot, int count)
    {
        return Json::Object({{"consumableId", item}, {"slotId", slot}, {"count", count}}).Write();
    }

    // The result refers into profile, which changes with the requests, so it is read anew after
    // each of them and not kept.
    const Json& VehicleRecord(int id) const { return profile["Tavro"][std::to_string(id)]; }

    /// What lies where in a vehicle: "slot:item×count", by slot.
    std::string Load(const Json& record) const
    {
        // The map sorts by slot number, so a paint kept in slot -1 comes first. Two items in one
        // slot would run together, as in "2:11x513x2", and fail the comparison.
        std::map<int, std::string> slots;
        for (const Json& item : record["consumables"].Items())
            slots[item["slotId"].Int()] += std::to_string(item["id"].Int()) + "x" + std::to_string(item["count"].Int());
        std::string text;
        for (const auto& [slot, item] : slots)
            text += (text.empty() ? "" : " ") + std::to_string(slot) + ":" + item;
        return text;
    }
};

}

TEST_F(ServerEconomyTest, VehiclesAreResearchedBoughtAndSold)
{
    const TestClient::Fields four{{"unitId", "4"}, {"fillClip", "1"}}, five{{"unitId", "5"}, {"fillClip", "1"}},
        six{{"unitId", "6"}, {"fillClip", "1"}};

    EXPECT_EQ(Do(DataKey::BuyUnit, four), BadRequest) << "not researched yet";
    EXPECT_EQ(Do(DataKey::ResearchUnit, five), BadRequest) << "still locked";
    EXPECT_EQ(Do(DataKey::ResearchUnit, four), "ExperiencePoints");
    EXPECT_EQ(profile["ExperiencePoints"].Int(), 4500);
    // This request names no vehicle. Vehicle 5, which was locked a moment ago, has status 1
    // afterwards.
    EXPECT_EQ(Do(DataKey::UnlockVehicle), "Tavro");
    EXPECT_EQ(changes["Tavro"]["5"]["status"].Int(), 1);

    EXPECT_EQ(Do(DataKey::BuyUnit, six), "Silver Tavro");
    EXPECT_EQ(profile["Silver"].Int(), 90000);
    // fillClip brings 200 shells along. They are part of the 10000 silver, since 90000 are left.
    EXPECT_EQ(Load(VehicleRecord(6)), "8:1x200");
    EXPECT_EQ(Do(DataKey::BuyUnit, six), BadRequest) << "bought already";
    // Vehicle 4 is researched by now, but 1, 2, 3 and 6 take up the four slots.
    EXPECT_EQ(Do(DataKey::BuyUnit, four), BadRequest) << "no free slot";

    // 5000 for the vehicle, 1 for each of its 200 shells
    EXPECT_EQ(Do(DataKey::SellUnit, six), "Silver Tavro");
    // 90000 + 5000 + 200 = 95200.
    EXPECT_EQ(profile["Silver"].Int(), 95200);
    EXPECT_EQ(VehicleRecord(6)["status"].Int(), 2);
    EXPECT_EQ(Load(VehicleRecord(6)), "");
    // Vehicle 1 was the current one, so its sale also has to choose another, here vehicle 2.
    EXPECT_EQ(Do(DataKey::SellUnit, {{"unitId", "1"}}), "CurrentTank Silver Tavro");
    EXPECT_EQ(profile["CurrentTank"].Int(), 2);
    Do(DataKey::SellUnit, {{"unitId", "2"}});
    // Vehicles 6, 1 and 2 are sold, and a player may not be left without one.
    EXPECT_EQ(Do(DataKey::SellUnit, {{"unitId", "3"}}), BadRequest) << "the last one";
}

// Uses the plain fixture, because the constructor of ServerEconomyTest would make this a ready
// player.
TEST_F(ServerPlayerTest, ANewPlayerCanBuyHisSecondCarAtOnce)
{
    Enter();
    EXPECT_EQ(Do(DataKey::BuyUnit, {{"unitId", "1"}, {"fillClip", "1"}}), "Silver Tavro");
}

TEST_F(ServerPlayerTest, EveryCarCanBeResearchedInTheEnd)
{
    // Both kinds of player get more than enough points, so that a car can stay out of reach just
    // because of the order of research.
    EditTable("rules", [](Json& rules) {
        for (const char* start : {"newPlayer", "readyPlayer"})
            rules.At(start).At("record").Set("ExperiencePoints", 100'000);
    });
    for (bool isReady : {false, true})
    {
        gameServer.reset();
        options.ReadyPlayers = isReady;
        Enter();
        std::set<int> available{10};   // the premium car needs no research
        // One pass could meet a car before the one that leads to it, so the passes are repeated.
        // Refused requests do no harm here, as the status in the profile is what counts.
        for (int tier = 1; tier <= 4; ++tier)
            for (int car = 1; car <= 10; ++car)
            {
                Do(DataKey::ResearchUnit, {{"unitId", std::to_string(car)}});
                if (profile["Tavro"][std::to_string(car)]["status"].Int() >= int(KV::Status::Examined))
                    available.insert(car);
            }
        EXPECT_EQ(available.size(), 10u) << "ready: " << isReady;
    }
}

TEST_F(ServerEconomyTest, BuyingASoldVehicleBackAndSellingItAgainBringsNoProfit)
{
    EditTable("rules", [](Json& rules) {
        Json& player = rules.At("readyPlayer");
        // The first group now holds nine vehicles, and the resize below drops the other groups, so
        // that no vehicle is listed twice. Car 10 is left out.
        player.At("vehicles").Items().front().Set("ids", Json::List({1, 2, 3, 4, 5, 6, 7, 8, 9}));
        player.At("vehicles").Items().resize(1);
        player.At("record").Set("TavroSlots", 9);
        player.At("record").Set("Silver", 1'000'000);
    });
    Enter();
    for (int id = 1; id <= 9; ++id)
    {
        const TestClient::Fields vehicle{{"unitId", std::to_string(id)}, {"fillClip", "1"}};
        Do(DataKey::SellUnit, vehicle);
        // Measured after the first sale, so the comparison covers exactly one purchase and one
        // sale, shells included. Even an equal amount fails, since the round trip has to cost
        // something.
        const int64_t silver = profile["Silver"].Whole();
        EXPECT_EQ(Do(DataKey::BuyUnit, vehicle), "Silver Tavro");
        Do(DataKey::SellUnit, vehicle);
        EXPECT_LT(profile["Silver"].Whole(), silver) << "vehicle " << id;
        // Bought back, so that the next vehicle is tried with the same nine in the hangar.
        Do(DataKey::BuyUnit, vehicle);
    }
}

/// A gun that loads, fires its magazine and loads again until the battle's time is over.
TEST_F(ServerPlayerTest, EveryCarsLoadOfShellsLastsABattle)
{
    // This local table hides the fixture's options. EditTable() serves just to get a copy here, as
    // the function passed to it changes nothing.
    Json options;
    EditTable("options", [&](Json& table) { options = table; });
    const double battle = options["GameData"]["battleDuration"].Number();
    for (const Json& car : options["TavroData"]["tavro"].Items())
    {
        const Json& gun = car["settings"];
        const double magazine = gun["cage"].Number();
        // The time to fire one magazine and load the next. With 30 shells, 600 rounds a minute and
        // a cooldown of 5 seconds it is 3 + 5 = 8 seconds. A battle of 240 seconds would then use
        // 30 magazines, or 900 shells.
        const double seconds = magazine * 60 / gun["rpm"].Number() + gun["cooldown"].Number();
        EXPECT_GE(car["maxSilverShells"].Number(), battle / seconds * magazine) << car["tankName"].Text();
    }
}

TEST_F(ServerEconomyTest, CarsAreFullAfterAChangeOfTheirLoads)
{
    // Changes the limit of each car, restarts the server with the same player and returns the
    // shells in vehicle 2.
    const auto leadAfterChange = [this](int change) {
        EditTable("options", [=](Json& options) {
            for (Json& car : options.At("TavroData").At("tavro").Items())
                car.Set("maxSilverShells", car["maxSilverShells"].Int() + change);
        });
        Start();
        client.Connect(gameServer->Url());
        profile = client.Profile();
        // sizeof counts the closing zero of the literal too, so the cut also removes the space
        // after the third item and the result begins with "8:".
        return Load(VehicleRecord(2)).substr(sizeof("2:11x5 3:12x5 4:13x5"));
    };
    // The limit and the load both rise from 140 to 240, and the next line shows that the filling
    // was free.
    EXPECT_EQ(leadAfterChange(100), "8:1x240 9:2x20");
    EXPECT_EQ(profile["Silver"].Int(), 100000);
    EXPECT_EQ(leadAfterChange(-50), "8:1x240 9:2x20") << "what he has stays his";
    Do(DataKey::SellUnit, {{"unitId", "2"}});
    // Bought back without shells, to show that signing in again does not fill a car when its limit
    // has stayed the same.
    Do(DataKey::BuyUnit, {{"unitId", "2"}, {"fillClip", "0"}});
    profile = client.Enter();
    EXPECT_EQ(Load(VehicleRecord(2)), "") << "only a change fills it";
}

TEST_F(ServerEconomyTest, AKitsPlaceIsNoneOfThoseOnSale)
{
    // Buys some places, then the kit, then tries to buy three more, of which those above the limit
    // are refused. The sum must not depend on when the kit came: 4 at the start + 2 on sale + 1
    // from the kit = 7.
    const auto places = [this](int before) {
        Enter();
        const auto buyPlaces = [this](int count) {
            while (count-- > 0)
                Do(DataKey::BuyHangarSlot);
        };
        buyPlaces(before);
        // Each round has its own TransactionID, because a receipt that was used before brings
        // nothing.
        Do(DataKey::BuyProductForCashAndroid,
            {{"itemId", "road_kit"}, {"itemName", "Kit"},
                {"receipt", R"({"Store": "Test", "TransactionID": ")" + std::to_string(before) + R"("})"}});
        buyPlaces(3);
        return profile["TavroSlots"].Int();
    };
    for (int before : {0, 1, 2})
        EXPECT_EQ(places(before), 7) << before;
}

TEST_F(ServerEconomyTest, AfterTheLastResearchExperienceBecomesSilver)
{
    EditTable("rules", [](Json& rules) {
        Json& player = rules.At("readyPlayer");
        // Vehicles 1 to 8 are his from the start and 9 is left to research, so a single request
        // takes him to the end of the research.
        player.At("vehicles").Items().at(0).Set("ids", Json::List({1, 2, 3, 4, 5, 6, 7, 8}));
        player.At("vehicles").Items().at(1).Set("ids", Json::List({9}));
        player.At("vehicles").Items().resize(2);
        player.At("record").Set("ExperiencePoints", 10000);
        player.At("record").Set("DailyBonusIsObtained", false);
        player.At("record").Set("DailyBonusIndex", 3);
    });
    const auto bonus = [this] {
        // Index 3 is the DailyBonusIndex set above, so this is the price shown for the bonus that
        // he takes next.
        const int shown = client.Ask("/options/load")["options"]["DailyBonus"].Items().at(3)["price"]["value"].Int();
        const Json before = profile;
        Do(DataKey::GetDaily);
        // The number of changed fields is the same whether the bonus is paid in points or in
        // silver.
        EXPECT_EQ(changes.Count(), 2u);
        return std::pair(shown, profile["Silver"].Int() - before["Silver"].Int());
    };
    Enter();
    EXPECT_EQ(bonus(), std::pair(150, 0)) << "the last car isn't researched";

    // A fresh player, whose bonus of the day has not been taken yet.
    Enter();
    Do(DataKey::ResearchUnit, {{"unitId", "9"}});
    // Ten silver for each point: 150 points become 1500 silver, in what is shown as well as in
    // what is paid.
    EXPECT_EQ(bonus(), std::pair(1500, 1500));

    const TestClient::Fields mint{{"id", "8"}};
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, mint), "ExperiencePoints IndividualProductions");
    now += 4 * 3600;
    const int silver = profile["Silver"].Int();
    // The order takes four hours, and its fields name no tankId, so the silver goes to the player
    // himself.
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, mint), "IndividualProductions Silver") << "for no car";
    EXPECT_EQ(profile["Silver"].Int(), silver + 8000);
}

TEST_F(ServerEconomyTest, AnOrderOfADecalThatAllCarsHaveIsPaidBackOnce)
{
    // The order is meant for vehicle 1, but while another of his cars lacks the decal it is
    // refused and not paid back.
    const TestClient::Fields stencil{{"id", "6"}, {"tankId", "1"}};
    const Json before = profile;
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, stencil), "ExperiencePoints IndividualProductions Silver");
    now += 2 * 3600;
    for (int vehicle : {1, 2, 3})
    {
        // Each decal is bought for 500 silver, apart from the order.
        EXPECT_EQ(Trade(DataKey::BuyDecal, vehicle, Line(30, 1, 1)), "Silver Tavro");
        if (vehicle != 3)
            EXPECT_EQ(Do(DataKey::BuyingConsumApply, stencil), BadRequest) << "another car lacks it";
    }
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, stencil), "ExperiencePoints IndividualProductions Silver");
    EXPECT_EQ(profile["ExperiencePoints"], before["ExperiencePoints"]);
    EXPECT_EQ(profile["Experience"], before["Experience"]);
    // The order's own silver has come back, and just the three decals of 500 are missing.
    EXPECT_EQ(profile["Silver"].Int(), before["Silver"].Int() - 3 * 500);
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, stencil), "INDIVIDUAL_PRODUCTION_AWARD_RECEIVED");
}

TEST_F(ServerEconomyTest, SlotsCostMoreEachTime)
{
    EXPECT_EQ(Do(DataKey::BuyHangarSlot), "Gold TavroSlots");
    // The first slot costs 100 gold and the second 200, so 1000 falls to 900 and then to 700.
    EXPECT_EQ(profile["Gold"].Int(), 900);
    EXPECT_EQ(Do(DataKey::BuyHangarSlot), "Gold TavroSlots");
    EXPECT_EQ(profile["Gold"].Int(), 700);
    EXPECT_EQ(Do(DataKey::BuyHangarSlot), BadRequest) << "there are no more";
    EXPECT_EQ(profile["TavroSlots"].Int(), 6);
}

TEST_F(ServerEconomyTest, ItemsFillTheirSlots)
{
    const std::string full = "2:11x5 3:12x5 4:13x5 8:1x140 9:2x20";
    EXPECT_EQ(Load(VehicleRecord(2)), full);

    // The cases run in this order on one vehicle, and each begins with the load that the one
    // before has left. An item 11 costs 50 and brings back 25. Replacing five of them by two of
    // item 13 at 75 therefore gives 5 x 25 - 2 x 75 = -25. The two purchases of 1200 cost 60000
    // and 90000, each less than he has but too much together.
    const struct
    {
        const char* what;
        std::string lines;
        std::string result;
        std::string load;
        int silver;
    } cases[]{
        {"more of the same", Line(11, 2, 3), "Silver", "2:11x8 3:12x5 4:13x5 8:1x140 9:2x20", -150},
        {"sold", Line(11, 2, -8), "Silver", "3:12x5 4:13x5 8:1x140 9:2x20", 200},
        {"more than there are", Line(12, 3, -6), BadRequest, "3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"into an empty slot", Line(11, 2, 5), "Silver", full, -250},
        {"another item in its place", Line(13, 2, 2), "Silver Tavro", "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 125 - 150},
        {"into a slot of another kind", Line(11, 8, 1), BadRequest, "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"unknown", Line(99, 2, 1), BadRequest, "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"shells above the limit", Line(1, 8, 1), BadRequest, "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"too many at once", Line(11, 2, 10001), BadRequest, "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"each affordable, both not", Line(11, 2, 1200) + "," + Line(13, 4, 1200), TooPoor,
            "2:13x2 3:12x5 4:13x5 8:1x140 9:2x20", 0},
        {"sold and bought at once", Line(1, 8, -140) + "," + Line(13, 2, 1), "Silver",
            "2:13x3 3:12x5 4:13x5 8:1x0 9:2x20", 140 - 75},
    };
    for (const auto& [what, lines, result, load, silver] : cases)
    {
        int before = profile["Silver"].Int();
        EXPECT_EQ(Trade(DataKey::BuyConsumable, 2, lines), result) << what;
        // A supply that is sold out leaves its slot, while shells stay listed with a count of 0. A
        // refused request must leave the load as it was.
        EXPECT_EQ(Load(VehicleRecord(2)), load) << what;
        EXPECT_EQ(profile["Silver"].Int() - before, silver) << what;
        // After a replacement the answer holds the whole load, so the client adds nothing itself.
        if (result.ends_with("Tavro"))
        {
            EXPECT_EQ(Load(changes["Tavro"]["2"]), load) << what;
        }
    }
    EXPECT_EQ(Trade(DataKey::BuyConsumable, 6, Line(11, 2, 1)), BadRequest) << "not his vehicle";
}

TEST_F(ServerEconomyTest, ItemsChangePlaces)
{
    // Item 11 goes from slot 2 to slot 4, and item 13, which lay there, takes its old place.
    // Nothing is paid.
    EXPECT_EQ(Trade(DataKey::InstallConsumable, 2, Line(11, 4, 0)), "Tavro");
    EXPECT_EQ(Load(VehicleRecord(2)), "2:13x5 3:12x5 4:11x5 8:1x140 9:2x20");
    // Slot 8 is for shells, so a supply cannot change places with them.
    EXPECT_EQ(Trade(DataKey::InstallConsumable, 2, Line(11, 8, 0)), BadRequest);
}

TEST_F(ServerEconomyTest, RefillingCanBeSwitchedOffForConsumables)
{
    // One request for slot 2 switches off refilling for the supplies in the other slots too. The
    // second request, for shells, has no effect, as the loop below shows.
    Trade(DataKey::AutoRefill, 2, R"({"slotType":2,"autoRefill":false,"slotId":2})");
    Trade(DataKey::AutoRefill, 2, R"({"slotType":1,"autoRefill":false,"slotId":8})");
    // The fallback is true, so a missing entry would fail this check too.
    EXPECT_FALSE(VehicleRecord(2)["autoRefill"]["2"].Bool(true));
    for (const Json& item : VehicleRecord(2)["consumables"].Items())
        EXPECT_EQ(item["autoRefill"].Bool(), item["slotType"].Int() == 1);
}

TEST_F(ServerEconomyTest, ModulesTakeTimeOrGold)
{
    const TestClient::Fields cannon{{"unitId", "2"}, {"module", "Cannon"}}, armor{{"unitId", "2"}, {"module", "Armor"}};
    auto levelOf = [&](const char* module) { return VehicleRecord(2)["moduleLevels"][module].Int(); };

    EXPECT_EQ(Do(DataKey::BoostModule, cannon), BadRequest) << "nothing to speed up";
    EXPECT_EQ(Do(DataKey::UpgradeModule, {{"unitId", "2"}, {"module", "Engine"}}), BadRequest);
    EXPECT_EQ(Do(DataKey::UpgradeModule, cannon), "Silver Tavro");
    EXPECT_EQ(profile["Silver"].Int(), 99500);
    EXPECT_EQ(Do(DataKey::UpgradeModule, armor), BadRequest) << "one at a time";
    now += 59;
    // The request itself changes nothing. It is sent to get a profile in which an upgrade that has
    // run out of time is finished: after 59 seconds the level is still 0, after 60 it is 1.
    EXPECT_EQ(Do(DataKey::GetScore), "");
    EXPECT_EQ(levelOf("Cannon"), 0);
    now += 1;
    EXPECT_EQ(Do(DataKey::GetScore), "");
    EXPECT_EQ(levelOf("Cannon"), 1);

    Do(DataKey::UpgradeModule, cannon);   // 5 minutes, 10 gold
    now += 100;
    EXPECT_EQ(Do(DataKey::BoostModule, armor), BadRequest);
    EXPECT_EQ(Do(DataKey::BoostModule, cannon), "Gold Tavro");
    // 200 of 300 seconds are left, and 10 x 200 / 300 = 6.67 is rounded up to 7 gold.
    EXPECT_EQ(profile["Gold"].Int(), 1000 - 7) << "two thirds of the time were left";
    EXPECT_EQ(levelOf("Cannon"), 2);

    // A speed-up right after the start needs no waiting, so now stays the same here.
    for (int level : {3, 4})
    {
        Do(DataKey::UpgradeModule, cannon);
        Do(DataKey::BoostModule, cannon);
        EXPECT_EQ(levelOf("Cannon"), level);
    }
    EXPECT_EQ(Do(DataKey::UpgradeModule, cannon), BadRequest) << "the last level";
}

TEST_F(ServerEconomyTest, NobodyPaysMoreThanHisButtonSaid)
{
    // The value is written as text, in the form in which these tests send the prices of a button.
    auto amount = [](const char* currency, int value) {
        return Json::Object({{"currency", currency}, {"value", std::to_string(value)}}).Write();
    };
    const TestClient::Fields car{{"unitId", "6"}, {"fillClip", "1"}}, cannon{{"unitId", "2"}, {"module", "Cannon"}},
        otherSupply{{"unitId", "2"}, {"json", "[" + Line(13, 2, 2) + "]"}};
    // The cases share one player, so their order matters. Car 6 has to stay unsold until "as
    // shown", and the second slot costs 200 gold where the first cost 100, so the 150 on the
    // button no longer suffice. Putting two of item 13 in place of five of item 11 costs 150 - 125
    // = 25 silver, which is why 24 is refused and 25 accepted.
    const struct
    {
        const char* what;
        DataKey key;
        TestClient::Fields fields;
        std::string prices;
        std::string result;
    } cases[]{
        {"a sale has ended", DataKey::BuyUnit, car, amount("Silver", 9999), BadRequest},
        {"the button had no price", DataKey::BuyUnit, car, "", BadRequest},
        {"another currency", DataKey::BuyUnit, car, amount("Gold", 10000), BadRequest},
        {"no list of prices", DataKey::BuyUnit, car, "?", BadRequest},
        {"as shown", DataKey::BuyUnit, car, amount("Silver", 10000), "Silver Tavro"},
        {"a gain", DataKey::SellUnit, car, "", "Silver Tavro"},
        {"cheaper than shown", DataKey::BuyHangarSlot, {}, amount("Gold", 150), "Gold TavroSlots"},
        {"another device has bought a slot", DataKey::BuyHangarSlot, {}, amount("Gold", 150), BadRequest},
        {"without the refund", DataKey::BuyConsumable, otherSupply, amount("Silver", 24), BadRequest},
        {"with the refund", DataKey::BuyConsumable, otherSupply, amount("Silver", 25), "Silver Tavro"},
        {"the first level", DataKey::UpgradeModule, cannon, amount("Silver", 500), "Silver Tavro"},
    };
    for (const auto& [what, key, fields, prices, result] : cases)
    {
        TestClient::Fields all = fields;
        // The brackets make a list of the text: an empty one stays an empty list, and "?" becomes
        // something that is no valid JSON.
        all.emplace_back("prices", "[" + prices + "]");
        EXPECT_EQ(Do(key, all), result) << what;
    }
}

TEST_F(ServerEconomyTest, ARunningGameIsToldOfNewPrices)
{
    const TestClient::Fields car{
        {"unitId", "6"}, {"fillClip", "1"}, {"prices", R"([{"currency":"Silver","value":"9999"}])"}};
    EXPECT_EQ(Do(DataKey::BuyUnit, car), BadRequest);
    // The price is wrong, but the table is still the one that the game has loaded, so a new start
    // would not help.
    EXPECT_FALSE(answer["needsNewStart"].Bool(true)) << "the game knows the right price";
    EditTable("options", [](Json& options) {
        for (Json& other : options.At("TavroData").At("tavro").Items())
            other.At("price").Set("value", 12345);
    });
    Start();
    client.Connect(gameServer->Url());
    // A copy for the same account, which enters after the restart and so knows the new prices. The
    // first client just connects again and still has the old ones.
    TestClient secondGame = client;
    secondGame.Enter();
    EXPECT_EQ(Do(DataKey::BuyUnit, car), BadRequest);
    EXPECT_TRUE(answer["needsNewStart"].Bool());
    // The same request with the same outdated price, yet this game needs no new start, because it
    // signed in after the change.
    EXPECT_FALSE(secondGame.Ask("/data/BuyUnit", car)["needsNewStart"].Bool(true));
}

/// The second upgrade takes 5 minutes, and half a minute less costs a gold less.
TEST_F(ServerEconomyTest, ASpeedUpCostsWhatItsButtonSaidSomeSecondsAgo)
{
    const TestClient::Fields cannon{{"unitId", "2"}, {"module", "Cannon"}};
    // After 35 seconds the price is 9, but the 10 shown shortly before is still taken. After 105
    // seconds 195 of 300 are left, which makes 6.5 and so 7 gold, and he pays that instead of the
    // 10 on the button. After 25 seconds the price is still 10, but a game whose clock is slightly
    // ahead may offer 9. At once, 9 is refused.
    const struct
    {
        const char* what;
        int64_t later;
        int shown;
        int paid;
    } cases[]{
        {"at once", 0, 10, 10},
        {"the price has just fallen", 35, 10, 10},
        {"he has thought about it", 105, 10, 7},
        {"the game's clock is ahead", 25, 9, 9},
        {"the price of much later", 0, 9, 0},
        {"the server's clock was set back", -3600, 10, 10},
    };
    for (const auto& [what, later, shown, paid] : cases)
    {
        // A fresh player for each case, with his gold and module levels back at the start.
        Enter();
        Do(DataKey::UpgradeModule, cannon);
        // The first level is finished at once, so that the second upgrade, the one being tested,
        // can begin.
        Do(DataKey::BoostModule, cannon);
        Do(DataKey::UpgradeModule, cannon);
        now += later;
        const int before = profile["Gold"].Int();
        TestClient::Fields fields = cannon;
        fields.emplace_back("prices", R"([{"currency":"Gold","value":")" + std::to_string(shown) + R"("}])");
        // A paid amount of 0 stands for a refused request.
        EXPECT_EQ(Do(DataKey::BoostModule, fields), paid > 0 ? "Gold Tavro" : BadRequest) << what;
        EXPECT_EQ(before - profile["Gold"].Int(), paid) << what;
    }
}

TEST_F(ServerEconomyTest, TheBankSellsPremiumTimeAndSilver)
{
    // The price in the request does not count: 0 is sent and 50 gold are taken.
    EXPECT_EQ(Do(DataKey::BuyVip, {{"productCode", "vip_day"}, {"price", "0"}}), "Gold VipExpiration");
    EXPECT_EQ(profile["Gold"].Int(), 950);
    EXPECT_EQ(profile["VipExpiration"].Whole(), now + 86400);
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    // The second day is added to the end of the first, so no bought time is lost.
    EXPECT_EQ(profile["VipExpiration"].Whole(), now + 2 * 86400);
    EXPECT_EQ(Do(DataKey::BuyVip, {{"productCode", "silver_10000"}}), "Gold Silver");
    EXPECT_EQ(profile["Silver"].Int(), 110000);
    EXPECT_EQ(Do(DataKey::BuyVip, {{"productCode", "gold_for_nothing"}}), BadRequest);
}

TEST_F(ServerEconomyTest, SalesLowerPricesUntilTheyEnd)
{
    // All three sales have the same end. The silver offer gives 15000 instead of 10000 for the
    // same 20 gold, the VIP offer adds 2 days to the usual one, and 33 percent off vehicle 6
    // leaves 6700 of 10000.
    EditTable("options", [&](Json& table) {
        table.Set("DiscountOfferItems", *Json::Parse(R"({
            "BankOffers": [{"id": "silver_10000", "price": {"currency": "Silver", "value": 15000}, "endTime": 1790000010}],
            "TankOffers": [{"id": 6, "discount": 33, "discountExp": 0, "endTime": 1790000010}],
            "VIPOffers": [{"id": "vip_day", "durationDiff": 2, "endTime": 1790000010}],
            "DecalOffers": [], "PatternOffers": []})"));
    });
    Enter();
    Do(DataKey::BuyVip, {{"productCode", "silver_10000"}});
    EXPECT_EQ(profile["Gold"].Int(), 980);
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    EXPECT_EQ(profile["VipExpiration"].Whole(), now + 3 * 86400);
    // Without shells, so that just the price of the vehicle counts.
    Do(DataKey::BuyUnit, {{"unitId", "6"}, {"fillClip", "0"}});
    EXPECT_EQ(profile["Silver"].Int(), 115000 - 6700);

    now += 19;
    Do(DataKey::BuyVip, {{"productCode", "silver_10000"}});
    EXPECT_EQ(profile["Silver"].Int(), 115000 - 6700 + 15000) << "he may have pressed the button before its end";
    // At 19 seconds the sale still counted, at 20 he gets the usual 10000.
    now += 1;
    Do(DataKey::BuyVip, {{"productCode", "silver_10000"}});
    EXPECT_EQ(profile["Silver"].Int(), 115000 - 6700 + 15000 + 10000);
}

TEST_F(ServerEconomyTest, PaintCostsWhatTheClientWasTold)
{
    EditTable("options", [&](Json& table) {
        // Offer 21 has no end, so it has to remain when the ended ones are taken out of the list
        // below.
        table.Set("DiscountOfferItems", *Json::Parse(R"({
            "PatternOffers": [{"id": 20, "discount": 50, "endTime": 1790000010}, {"id": 21, "discount": 50}],
            "DecalOffers": [{"id": 30, "discount": 50, "endTime": 1790000010}]})"));
    });
    Enter();
    now += 10;
    Trade(DataKey::BuyCamouflage, 2, Line(20, 0, 1));
    // Half of 500, although the sale's time is over: the client has not loaded its options again.
    EXPECT_EQ(profile["Silver"].Int(), 99750) << "the client still shows the sale";

    // Loading the options tells the client that the sale is over. From here on the same paint
    // costs the full 500, which takes 99750 to 99250.
    const Json sales = client.Ask("/options/load", {{"SystemInfo", "{}"}})["options"]["DiscountOfferItems"];
    EXPECT_EQ(sales["PatternOffers"].Write(), R"([{"id":21,"discount":50}])");
    EXPECT_EQ(sales["DecalOffers"].Count(), 0u);
    Trade(DataKey::BuyCamouflage, 1, Line(20, 0, 1));
    EXPECT_EQ(profile["Silver"].Int(), 99250);
}

TEST_F(ServerEconomyTest, WhoSignsInToAnotherAccountPaysWhatTheClientWasTold)
{
    EditTable("options", [&](Json& table) {
        table.Set("DiscountOfferItems",
            *Json::Parse(R"({"PatternOffers": [{"id": 20, "discount": 50, "endTime": 1790000010}]})"));
    });
    Enter();
    const TestClient::Fields account{{"email", "bob@example.org"}, {"password", "secret"}};
    // The account is registered by a client that was told of the sale.
    Do(DataKey::Register, account);
    now += 2 * 86400;
    // This client enters two days later and never saw the sale. It pays the full 500 after signing
    // in, so what counts is what this client was told, not what the account's earlier one was.
    client = NewClient();
    client.Enter();
    Do(DataKey::Login, account);
    Trade(DataKey::BuyCamouflage, 2, Line(20, 0, 1));
    EXPECT_EQ(profile["Silver"].Int(), 100000 - 500);
}

TEST_F(ServerEconomyTest, PaintStaysWithItsVehicle)
{
    EditTable("options", [](Json& table) {
        std::vector<Json>& items = table.At("TavroData").At("consumables").Items();
        // Two paints made from the first consumable: 920 with a lifetime of 0 does not expire, 921
        // lasts an hour. Both cost 500.
        for (int id : {920, 921})
        {
            Json paint = items.front();
            paint.Set("id", id);
            paint.Set("slotType", 7);
            paint.Set("lifetime", id == 921 ? 1 : 0);
            paint.At("prices").Items().front().At("price").Set("value", 500);
            items.push_back(paint);
        }
        table.Set("AdsVideoSettings", *Json::Parse(R"({"maxAdsWatches": 1, "adsVideoSetting": []})"));
    });
    EditTable("rules", [](Json& rules) {
        // The reward for watching adds 600 seconds to a paint.
        rules.At("advertising").Set("rewards", *Json::Parse(R"([{"type": "Camouflage", "value": 600}])"));
    });
    Enter();
    const std::string rest = " 2:11x5 3:12x5 4:13x5 8:1x140 9:2x20";
    EXPECT_EQ(Trade(DataKey::BuyCamouflage, 2, Line(920, 0, 1)), "Silver Tavro");
    EXPECT_EQ(Trade(DataKey::BuyCamouflage, 2, Line(920, 0, 1)), BadRequest) << "he has it";
    // Paint is not sold through the request for supplies.
    EXPECT_EQ(Trade(DataKey::BuyConsumable, 2, Line(921, 0, 1)), BadRequest);
    EXPECT_EQ(Trade(DataKey::BuyCamouflage, 2, Line(921, 0, 1)), "Silver Tavro");
    // The new paint takes slot 0, and the one before is kept in slot -1 instead of being lost.
    EXPECT_EQ(Load(VehicleRecord(2)), "-1:920x1 0:921x1" + rest);
    EXPECT_EQ(profile["Silver"].Int(), 99000) << "nothing is paid back for the old one";
    // Both paints are his, so they just change places and nothing is paid.
    EXPECT_EQ(Trade(DataKey::InstallCamouflage, 2, Line(920, 0, 0)), "Tavro");
    EXPECT_EQ(Load(VehicleRecord(2)), "-1:921x1 0:920x1" + rest);
    EXPECT_EQ(Trade(DataKey::InstallCamouflage, 1, Line(920, 0, 0)), BadRequest) << "another vehicle's";

    // A video after a battle makes the hour's paint last ten minutes longer.
    const int battle = client.StartBattle();
    now += 180;
    const Json ads = client.EndBattle(battle, R"({"events":[]})")["adsData"];
    // The same reward id goes through start, end and collection, and the last step names the
    // vehicle whose paint is to last longer.
    const std::string reward = ads["rewardsData"].Items().at(0)["id"].Write();
    client.Ask("/data/AdsWatchingStart", {{"rewardId", reward}});
    now += 20;
    client.Ask("/data/AdsWatchingEnd", {{"rewardId", reward}});
    client.Ask("/data/AdsGetReward", {{"rewardId", reward}, {"tankId", "2"}});
    // Since the purchase 180 + 20 + 3999 = 4199 seconds have passed, one less than the 3600 + 600
    // that the paint now lasts.
    now += 3999;
    Do(DataKey::GetScore);
    EXPECT_TRUE(Load(VehicleRecord(2)).starts_with("-1:921x1 0:920x1"));

    now += 1;
    // The sale clears out supplies and shells, but the lasting paint stays in the vehicle's
    // record.
    Do(DataKey::SellUnit, {{"unitId", "2"}});
    EXPECT_EQ(Load(VehicleRecord(2)), "0:920x1") << "the other one has expired";
}

TEST_F(ServerEconomyTest, ProductionsTakeTheirTime)
{
    EditTable("options", [](Json& table) {
        // Four productions for four ways to end: goods for a vehicle, one dearer than his 1000
        // gold, a buff that rests after its time, and a mine that has to be bought with a payment
        // first.
        table.At("IndividualProduction").Set("productions", *Json::Parse(R"([
            {"type": 3, "id": 1, "consumableId": 11, "amount": 4, "exp": 0, "gold": 10, "silver": 100, "duration": 60},
            {"type": 3, "id": 2, "ammunition": {"currency": "gold", "value": 50}, "gold": 2000, "duration": 60},
            {"type": 2, "id": 3, "buffId": 512, "duration": 60, "timeout": 30},
            {"type": 1, "id": 4, "award": {"currency": "Silver", "value": 700}, "duration": 172800, "innapId": "mine"}])"));
        // Production 3 names no price of its own. Its 50 silver come from the buff's level 0.
        for (Json& buff : table.At("TavroData").At("buffs").Items())
            if (buff["id"].Int() == 512)
                buff.Set("levels", *Json::Parse(R"([{"level": 0, "unlockCost": {"silver": 50}}])"));
    });
    Enter();
    const TestClient::Fields goods{{"id", "1"}, {"tankId", "2"}};
    const std::string notReady = "INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED",
                      runs = "INDIVIDUAL_PRODUCTION_ALREADY_INSTALLED", taken = "INDIVIDUAL_PRODUCTION_AWARD_RECEIVED",
                      unknown = "INDIVIDUAL_PRODUCTION_NOT_FOUND";

    // An order that was never placed gives the same answer as one already collected.
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, goods), taken);
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, goods), "Gold IndividualProductions Silver");
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, goods), runs);
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, goods), notReady);
    now += 60;
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, goods), "IndividualProductions Tavro");
    // The 4 ordered pieces join the 5 in slot 2, which makes 9.
    EXPECT_EQ(Load(VehicleRecord(2)), "2:11x9 3:12x5 4:13x5 8:1x140 9:2x20");
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, {{"id", "2"}}), TooPoor);
    // Production 3 exists, but it is a buff and cannot be ordered with this request.
    EXPECT_EQ(Do(DataKey::BuyingConsumGet, {{"id", "3"}}), unknown);

    EXPECT_EQ(Do(DataKey::BuffGet, {{"id", "3"}}), "IndividualProductions Silver");
    // 60 seconds of work and 30 of rest make 90, so after 89 it cannot be started again.
    now += 89;
    EXPECT_EQ(Do(DataKey::BuffGet, {{"id", "3"}}), runs) << "it rests for a while";
    now += 1;
    EXPECT_EQ(Do(DataKey::BuffGet, {{"id", "3"}}), "IndividualProductions Silver");

    const TestClient::Fields mine{{"id", "4"}};
    const std::string receipt = R"({"Store": "Test", "TransactionID": "1"})";
    auto pay = [&](const std::string& text) {
        return Do(DataKey::BuyProductForCashAndroid, {{"itemId", "mine"}, {"itemName", "Mine"}, {"receipt", text}});
    };
    // Before the payment the mine counts as not found.
    EXPECT_EQ(Do(DataKey::CurrencyMine, mine), unknown);
    // A receipt from another store changes nothing, and payment is 0. The fallback of -1 tells a
    // real 0 from a missing answer.
    EXPECT_EQ(pay(R"({"Store": "Other", "TransactionID": "1"})"), "");
    EXPECT_EQ(answer["payment"].Int(-1), 0);
    EXPECT_EQ(pay(receipt), "IndividualProductions");
    EXPECT_EQ(answer["payment"].Int(-1), 1);
    EXPECT_EQ(Do(DataKey::CurrencyMine, mine), "IndividualProductions Silver");
    EXPECT_EQ(Do(DataKey::CurrencyMine, mine), taken);
    // The repeated receipt is still answered with payment 1, but it changes nothing in the
    // profile.
    EXPECT_EQ(pay(receipt), "") << "one payment, one mine";
    EXPECT_EQ(answer["payment"].Int(-1), 1);
    now += 86400;
    Do(DataKey::GetScore);   // the new day
    // The mine runs for 172800 seconds, or two days, and can be emptied once on each, so the
    // second day brings silver again without a new payment.
    EXPECT_EQ(Do(DataKey::CurrencyMine, mine), "IndividualProductions Silver");
}
