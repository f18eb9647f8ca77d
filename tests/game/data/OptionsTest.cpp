/*
 * Feeds changed copies of the shipped server options to the loader and checks where the sections
 * end up, which ones are required, what a broken one leaves behind, which defaults apply, how bot
 * settings are read and which room region is chosen. The tests edit the member all, call Load and
 * then read GameData::options, the fakes or the listener. The options object outlives a single
 * Load, so values from one load are still there at the next.
 */
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/roomservice/ILink.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/clans/IUIClansLeague.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/maps/MapId.h"
#include "tests/game/data/GameDataTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A link to a region that never answers.
class SilentLink final : public Object, public virtual ILink
{
public:
    void Move() override {}
    void Send(std::string frame) override {}
    std::optional<std::string> Receive() override { return std::nullopt; }
    void Close() override {}
    bool IsOpen() const override { return false; }
    // Neither open nor ended, the link looks like one that is still waiting, so a ping to its
    // region gets no answer and no failure.
    bool HasEnded() const override { return false; }
    size_t Unsent() const override { return 0; }
    bool IsInProcess() const override { return false; }
};

class OptionsTest : public GameDataTest
{
protected:
    /// The shipped options, with fixed values where the tests expect some.
    static Json KnownOptions()
    {
        // Slashes in a path lead into nested values, and a number can pick a list entry, as Maps/1
        // does further down.
        const std::pair<const char*, const char*> values[] = {
            {"GameData/gameModes", R"({"Team": true, "Deathmatch": false})"},
            {"GameData/maxPlayers", "10"},
            {"GameData/baseCaptureTime", "150"},
            {"GameData/changeNickPrice", R"({"currency": "Gold", "value": 100})"},
            {"GameData/socialActivationReward", R"({"currency": "Gold", "value": 50})"},
            {"BotSettings/maxBotCount", "9"},
            {"Maps", R"([{"mapId": 701, "mapLevel": 1, "isEnabled": true},
                {"mapId": 60, "mapLevel": 1, "isEnabled": true}])"},
            {"ClanTournamentAwards/4/places", R"([{"price": {"currency": "Gold", "value": 25}}])"},
        };
        Json options = ServerOptions();
        for (auto [path, value] : values)
            At(options, path) = *Json::Parse(value);
        return options;
    }
    void Set(const char* path, const char* value) { At(all, path) = *Json::Parse(value); }
    bool Load() { return data->LoadServerOptions(all); }

    Json all = KnownOptions();
    // Bound once to the object behind the static pointer, which must exist before the fixture's
    // members are built. It shows what Load writes as long as nobody replaces that object.
    GameOptions& options = *GameData::options;
};
}

TEST_F(OptionsTest, EverySectionReachesWhoeverNeedsIt)
{
    Set("DiscountOfferItems",
        R"({"TankOffers": [{"id": 5}], "DecalOffers": [2], "PatternOffers": [1], "isHalloween": true})");
    Set("AdsVideoSettings", R"({"maxAdsWatches": 2, "adsVideoSetting": [
        {"typeAdsService": "TapJoy", "priority": 2, "isEnabled": true, "appIDs": [{"id": "a", "platforms": ["linux"]}]},
        {"typeAdsService": "AdsMS", "priority": 1, "isEnabled": true, "appIDs": [{"id": "b", "platforms": ["linux"]}]},
        {"typeAdsService": "HostAds", "priority": 0, "isEnabled": true, "appIDs": [{"id": "c", "platforms": ["other"]}]}]})");
    Set("KorvaneOffer",
        R"({"games": {"racer": {"enabled": true, "price": {"currency": "Gold", "value": 7}}, "chess": 5}})");
    ASSERT_TRUE(Load());

    // Deathmatch is set to false and so isn't listed.
    EXPECT_EQ(options.gameModes, std::vector{GameMode::Team});
    EXPECT_EQ(options.baseCaptureTime, 150);
    EXPECT_EQ(options.changeNickPrice, (Price{100, PriceCurrency::Gold}));
    EXPECT_EQ(options.maxBotCount, 9);
    // The maps keep the order of the section, so index 1 is the entry with mapId 60.
    EXPECT_EQ(options.mapsList->at(1).id, MapId::scnb_tutor);
    EXPECT_EQ(matchMaker->rules, all["MatchmakerSettings"]["rules"]);
    EXPECT_EQ(awards->block, all["Awards"]);
    EXPECT_TRUE(mainData->isHalloween);
    // Patterns and decals are joined into one list. The result is 1, 2 although DecalOffers with
    // its 2 is written first.
    EXPECT_EQ(GameData::ConsumableOffers(), (std::vector<Json>{1, 2}));
    // What stands under ClanTournamentAwards/4 is found at index 3 of the current leagues.
    EXPECT_EQ(options.clans->LeaguesCurrent().at(3)->Awards().at(0)->ToString(), "Gold: 25");
    EXPECT_EQ(options.products.Count(), all["DonateCatalog"].Count());
    // HostAds has no ID for this platform and is dropped, which leaves two. The lower priority
    // number leads, so AdsMS with 1 and ID b comes before TapJoy with 2.
    ASSERT_EQ(data->AdsVideoSettings().size(), 2u);
    EXPECT_EQ(data->AdsVideoSettings()[0].AppID, "b");
    EXPECT_TRUE(data->AdsIsEnabled());
    EXPECT_EQ(options.gamesOffers.at(0).award.value, 7);
    // The value of chess is a number and no object, yet the game still gets an entry under its
    // name.
    EXPECT_EQ(options.gamesOffers.at(1).id, "chess");

    Params summary = listener->Last(Message::ServerDataReceived);
    EXPECT_EQ(PickByValue<ServerDataType>(summary), ServerDataType::SummaryData);
    // Values in the message are picked by type. Two of them are Json, so an index tells the slots
    // from the daily bonus.
    EXPECT_EQ(PickByValue<Json>(summary, 0), all["TavroSlots"]);
    EXPECT_EQ(PickByValue<Json>(summary, 1), all["DailyBonus"]);
    EXPECT_TRUE(PickByValue<UnitsDB::UnitsDB>(summary)->HasUnit(6));
    EXPECT_EQ(PickByValue<CurrencyValue>(summary)->ToString(), "Gold: 50");
}

TEST_F(OptionsTest, WithoutARequiredSectionTheyAreRefused)
{
    const char* required[] = {"GameData", "SocialSettings", "ChatSmileKits", "BotSettings", "TapjoySettings",
        "TavroData", "MatchmakerSettings", "TournamentAwards", "Chat", "ClanSettings", "ClanTournamentAwards", "Maps",
        "DonateCatalog"};
    for (const char* name : required)
    {
        SCOPED_TRACE(name);
        all = KnownOptions();
        all.Remove(name);
        // GameData has an error text of its own and must stay first in the list, since the text is
        // chosen by comparing with required[0].
        const std::string error = name == required[0]
            ? "ProfileInfo.LoadServerOptions: 'GameData' key not found"
            : "There is no '" + std::string(name) + "' section in options from server";
        Expect(error);
        EXPECT_FALSE(Load());
        Set(name, "\"text\"");   // a section of the wrong type counts as missing
        Expect(error);
        EXPECT_FALSE(Load());
    }
    // Covers the 26 refused loads above, two for each of the 13 names: a refusal sends no summary.
    EXPECT_EQ(listener->Count(Message::ServerDataReceived), 0);

    all = KnownOptions();
    for (const char* name :
        {"PhotonSettings", "Awards", "DailyTasks", "TavroSlots", "DailyBonus", "IndividualProduction"})
        all.Remove(name);
    // Of the six sections removed, this is the one that gets reported, and none of them stops the
    // load.
    Expect("There is no 'IndividualProduction' section in options from server");
    EXPECT_TRUE(Load());
    EXPECT_EQ(data->DailyTasksFreeReplaces(), 0);
}

TEST_F(OptionsTest, ASectionThatCannotBeReadLeavesWhatWasThere)
{
    struct Case
    {
        const char* path;
        const char* value;
    };
    // Each case spoils one value in an otherwise good set of options.
    const Case cases[] = {
        {"GameData/socialActivationReward", "null"},
        {"GameData/socialActivationReward/currency", "\"Shells\""},
        {"GameData/captureBuffs", "[1, \"x\"]"},
        {"GameData/gameModes/Team", "[]"},
        {"AdsVideoSettings", "{}"},
        {"BotSettings/upgrades", "[5]"},
        {"BotSettings/upgrades", R"([{"level": 1, "Winged": [1, 2]}])"},
        {"TavroData/tavro/0/unlockUnits", "[99]"},
        {"Maps/1/isEnabled", "null"},
        {"Maps/0", "5"},
    };
    // A good load first, so there are old values to keep: 10 players, 9 bots and two maps.
    ASSERT_TRUE(Load());
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.path);
        all = KnownOptions();
        Set("GameData/maxPlayers", "1000000000");   // a room takes 20
        Set("BotSettings/maxBotCount", "77");
        Set(example.path, example.value);
        // A section that is present but can't be read throws, whereas for a missing one Load
        // returns false.
        EXPECT_THROW(Load(), std::exception);
        std::string section = Split(example.path, "/")[0];
        // If GameData itself is broken, nothing of it is taken and the old 10 stays. If another
        // section breaks, GameData has been applied by then, and its 1000000000 is cut to 20.
        EXPECT_EQ(options.maxPlayers, section == "GameData" ? 10 : 20);
        // Checked for its own section alone, because elsewhere the result would depend on whether
        // the bots are read before the broken part.
        if (section == "BotSettings")
            EXPECT_EQ(options.maxBotCount, 9);
        // Holds for the two Maps cases as well, so a list that fails halfway doesn't replace the
        // old one.
        EXPECT_EQ(options.mapsList->size(), 2u);
        // The object is shared by the cases, so the values of the first load are put back for the
        // next one.
        options.maxPlayers = 10;
        options.maxBotCount = 9;
    }
    EXPECT_EQ(listener->Count(Message::ServerDataReceived), 1);
}

TEST_F(OptionsTest, WhatIsLeftOutHasItsDefault)
{
    // Replaces the whole section, including the values fixed in KnownOptions. The currency in
    // lower case is accepted, while the unknown Shells above makes the load throw.
    Set("GameData",
        R"({"socialActivationReward": {"currency": "silver", "value": 5}, "gameModes": {"Team": 0, "Team2": true}})");
    // Two old values with different fates: the buffs are emptied when the section leaves them out,
    // but maxPing keeps its 123.
    GameData::options->baseCaptureBuffs = {1};
    GameData::options->maxPing = 123;
    ASSERT_TRUE(Load());
    EXPECT_EQ(options.changeNickPrice, (Price{10, PriceCurrency::Gold}));   // the built-in price stays
    EXPECT_FALSE(options.awardForRateGame);
    EXPECT_TRUE(options.baseCaptureBuffs.empty());
    EXPECT_EQ(options.gameModes, std::vector{GameMode::Team});
    EXPECT_EQ(GameData::MaxPing(), 123);
}

TEST_F(OptionsTest, BotsKnowWhenToUseWhat)
{
    Set("BotSettings/upgrades", R"([{"level": 3, "Light": ["1", 2]}, {"level": 3, "Heavy": [5, 6]}, {"Medium": []}])");
    Set("BotSettings/scenariosConsumables", R"([
        {"consumableId": 7, "weight": 2, "conditions": [[{"type": "hp", "operator": "<", "value": 40}], [{}]]},
        {"consumableId": 7, "weight": 5, "conditions": [[{"type": "burning"}]]},
        {"consumableId": 8, "weight": 0, "conditions": []}, {"weight": 4}])");
    Expect("Scenario for consumable 7 set several times");
    ASSERT_TRUE(Load());
    // The entry without a level goes under -1. The second entry for level 3 is dropped, so Heavy
    // is missing there, and the text "1" is read as a number.
    EXPECT_EQ(data->BotUpgrades().Keys(), (std::vector{3, -1}));
    EXPECT_EQ(data->BotUpgrades().At(3).Get(UnitClass::Light), (std::vector{1, 2}));
    EXPECT_FALSE(data->BotUpgrades().At(3).Has(UnitClass::Heavy));
    // The first scenario for 7 sets the weight, so it is 2 and not 5. The entry with weight 0 and
    // the one without a consumable add nothing.
    EXPECT_EQ(options.weightsOfChoiceConsumablesBots, (OrderedMap<int, int>{{7, 2}}));
    std::vector<std::string> keys;
    for (const auto& condition : options.useConsumablesBotsModel.At(7))
        keys.push_back(condition.Key());
    // Unlike the weight, the conditions of both scenarios for 7 are joined. A key is type,
    // operator and value, with = and 0 where they are left out, so the empty condition becomes
    // _=_0.
    EXPECT_EQ(keys, (std::vector<std::string>{"hp_<_40", "_=_0", "burning_=_0"}));
    EXPECT_FALSE(options.useConsumablesBotsModel.Has(8));
}

TEST_F(OptionsTest, TheNearestAllowedRegionIsChosenUnlessOneIsStored)
{
    Ref<RoomClient> rooms = Services::Project().Get<RoomClient>();
    for (const char* code : {"us", "jp"})
        rooms->AddRegion(code, [] { return New<SilentLink>(); });
    struct Case
    {
        const char* allowed;
        const char* stored;
        const char* listed;
        const char* chosen;
    };
    const Case cases[] = {
        {R"(["us", "xx", "au", "eu"])", "", "us eu ", "eu"},   // only "eu" answers the ping
        {R"(["us", "jp"])", "eu", "us jp ", "us"},   // the first of two equal pings
        {"[]", "jp", "eu jp us ", "jp"},   // the default regions
        {R"(["xx"])", "moon", "eu jp us ", "eu"},   // all that the service has
    };
    // Expected once for the four cases. In the second, the stored eu isn't allowed either, but it
    // is passed over without an error.
    Expect("The stored region moon is incorrect");
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.allowed);
        // The region list and the stored choice both outlive a load, so each case sets them anew.
        options.availablePhotonRegions.clear();
        Prefs::Set("ChosenPhotonRegion", example.stored);
        Set("PhotonSettings/additionalRegions", example.allowed);
        ASSERT_TRUE(Load());
        // Long enough for the pings to be over, including those to regions that stay silent.
        Run(3);
        std::string listed;
        for (const PhotonRegionServer& server : data->AvailablePhotonServers())
            listed += server.RegionCode + " ";
        EXPECT_EQ(listed, example.listed);
        EXPECT_EQ(Prefs::Text("ChosenPhotonRegion"), example.chosen);
    }

    // The index counts in the list of the last case, eu jp us, so 2 is us.
    data->SetPhotonRegion(2);
    EXPECT_EQ(Prefs::Text("ChosenPhotonRegion"), "us");
    rooms->Connect("test");
    Run(1);
    EXPECT_FALSE(rooms->IsConnected());   // it tries the silent region
}
