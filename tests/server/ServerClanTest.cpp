/*
 * Runs several players against a test server and checks the clan as they see it in the game's
 * answers and on its web pages. The constructor lets player 1 found a clan; helpers add players
 * and members, switch between them, move the clock and fight battles. The tests share one current
 * client and one profile, which is the one read last, so whose view Clan and Member show depends
 * on the latest request. Players are addressed by the number the server gave them, which is one
 * more than their index in the list. Many expectations are sums of silver, traced through gifts,
 * fees, upkeep and prizes.
 */
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

#include <random>
#include <regex>

using engine::Json;
using KV::DataKey;

namespace
{

/// A clan "Rust" of player 1, the Commander, who has 95000 silver and 1000 gold left.
class ServerClanTest : public ServerPlayerTest
{
protected:
    ServerClanTest()
    {
        options.ReadyPlayers = true;
        Enter();
        // Founding costs 5000 of the 100000 silver that a ready player starts with, which is why
        // the tests reckon from 95000.
        Page("/public/clan", "name=Rust&slogan=Never+shiny&image=clan_2");
        players.push_back(client);
        profile = client.Profile();
    }

    std::string Page(const std::string& path, const std::string& form) { return client.SendForm(path, form); }

    // Puts the whole page into the failure message, as a missing text alone would not tell what
    // was shown instead.
    testing::AssertionResult PageShows(const std::string& path, const std::string& text)
    {
        const std::string page = client.OpenPage(path);
        return page.find(text) != std::string::npos ? testing::AssertionSuccess() : testing::AssertionFailure() << page;
    }

    int NewPlayer()
    {
        players.push_back(NewClient());
        players.back().Enter();
        // The size of the list serves as the player's number. That holds as long as each player is
        // made here and none is created on the side.
        return int(players.size());
    }

    /// A new player who has been let into the clan.
    int NewMember()
    {
        int id = NewPlayer();
        As(id, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
        // Ends as player 1, so a test that wants to act as the new member has to select that
        // client afterwards.
        EXPECT_EQ(As(1, DataKey::ClanActionAcceptMember, {{"playerId", std::to_string(id)}}), "ClanInfo");
        return id;
    }

    std::string As(int player, DataKey key, TestClient::Fields fields = {})
    {
        // Selects a copy of the player's client. What a test changes in the current client, as by
        // entering again, has to be written back to the list if later calls are to see it.
        client = players[player - 1];
        return Do(key, std::move(fields));
    }

    const Json& Clan() const { return profile["ClanInfo"]; }

    const Json& Member(int id) const
    {
        // Gives a reference in either case: to an empty value for someone who is no member, or
        // into the current profile, where it holds only until the profile is replaced.
        static const Json none;
        for (const Json& member : Clan()["members"].Items())
            if (member["id"].Int() == id)
                return member;
        return none;
    }

    /// Everybody comes back then. The profile is the first player's.
    void Later(int64_t seconds)
    {
        now += seconds;
        // Takes each client by reference, so that the entry is kept in the list and the next As
        // copies a client that has entered.
        for (TestClient& each : players)
            each.Enter();
        profile = players[0].Profile();
    }

    void GiveRank(int player, const std::string& rank)
    {
        client = players[0];
        // The rank goes into the form as it is. A test can therefore append another field to it,
        // such as the confirmation for a new commander.
        Page("/public/clan", "member=" + std::to_string(player) + "&rank=" + rank);
    }

    /// One kill: 400 silver, 40 experience. Returns the battle's result.
    Json FightOnce()
    {
        const int battle = client.StartBattle();
        // The battle lasts three minutes before its report, so each fight also moves the clock for
        // everybody.
        now += 180;
        return End(battle);
    }

    Json End(int battle)
    {
        return client.EndBattle(battle, R"({"events":[{"type":7,"parameterId":6,"unitId":1}]})")["result"];
    }

    // The silver is the second entry of the account; at throws if the clan has ended and there is
    // no account.
    int64_t Coffers() const { return Clan()["coffersAccount"].Items().at(1)["value"].Whole(); }

    std::vector<TestClient> players;
};

const std::string NotAllowed = "CLAN_MEMBER_PERMISSION_DENIED";
const std::string NoClan = "PLAYER_NOT_IN_CLAN";
const std::string TooPoorClan = "CLAN_NOT_ENOUGH_MONEY";

// Builds the list of one price that the clan's requests take, with the value written as text.
TestClient::Fields Give(const std::string& currency, int value)
{
    Json price = Json::Object({{"currency", currency}, {"value", std::to_string(value)}});
    return {{"prices", Json::List({price}).Write()}};
}

}

TEST_F(ServerClanTest, IsFoundedOnItsPage)
{
    EXPECT_EQ(profile["Silver"].Int(), 95000);
    EXPECT_EQ(Clan()["name"].Text(), "Rust");
    EXPECT_EQ(Clan()["maintenanceEnds"].Whole(), now + 15 * 86400);
    EXPECT_EQ(Clan()["maxMembersCount"].Int(), 5);
    EXPECT_EQ(Clan()["buffs"].Write(), R"([{"buffId":601,"level":0},{"buffId":602,"level":0}])");
    EXPECT_EQ(Member(1)["rank"].Int(), 1);

    NewPlayer();
    client = players[1];
    // One name is taken apart from its capital letter, one has only two letters, and one image is
    // an address instead of an emblem.
    for (const char* form : {"name=rust&slogan=&image=clan_1", "name=ab&slogan=&image=clan_1",
             "name=Other&slogan=&image=http://example.org/"})
        EXPECT_NE(Page("/public/clan", form).find("Not possible"), std::string::npos) << form;
    // A name with markup is allowed, but the page has to show it as text and not as a tag.
    EXPECT_NE(Page("/public/clan", "name=<b>Mob&slogan=&image=clan_1").find("&lt;b&gt;Mob"), std::string::npos);
    EXPECT_TRUE(PageShows("/public/clan/search/RUS", "Never shiny"));
    const std::string page = client.OpenPage("/public/clan/search/" + std::string(5000, 'x'));
    EXPECT_EQ(page.find(std::string(100, 'x')), std::string::npos) << "no clan has so long a name to be searched for";
    // A plain Get, in contrast to OpenPage, is answered with the hint to come from the game.
    EXPECT_NE(client.Get("/public/clan").Body.find("from within the game"), std::string::npos);
}

TEST_F(ServerClanTest, ASearchFindsWholeLetters)
{
    NewPlayer();
    client = players[1];
    Page("/public/clan", "name=Maximus&slogan=&image=clan_1");
    // Neither n nor r occurs in Maximus, but Unicode's table of similar letters writes m as rn, so
    // a comparison by such forms must not match half a letter. The escaped bytes are the Cyrillic
    // letters that look like MA, and they do match. An empty search lists the clan too.
    for (const auto& [wanted, isFound] :
        {std::pair("n", false), {"r", false}, {"m", true}, {"AXI", true}, {"%D0%9C%D0%90", true}, {"", true}})
        EXPECT_EQ(bool(PageShows(std::string("/public/clan/search/") + wanted, "Maximus")), isFound) << wanted;
}

TEST_F(ServerClanTest, ThePagesShowPricesAndGiftsInThePlayersLanguage)
{
    FightOnce();
    EXPECT_TRUE(PageShows("/public/profile/contribution", "Nothing so far.")) << "the fee is 0";
    As(1, DataKey::ClanActionContribute, Give("Silver", 700));
    EXPECT_TRUE(PageShows("/public/profile/contribution", "700 silver"));
    EXPECT_TRUE(PageShows("/public/profile/shop", "24 hours of premium"));
    EXPECT_TRUE(PageShows("/public/profile/shop", "840 hours of premium")) << "with the days that the sale adds";
    // The escape takes exactly four digits, so the 000 after it belong to the price: 33 000 with a
    // space that does not break.
    EXPECT_TRUE(PageShows("/public/profile/shop", "33\u00A0000 silver")) << "with the bonus";
    client.Ask("/player/save", {{"data", R"({"LanguageIndex": 30})"}, {"lastTimestamp", std::to_string(now)}});
    EXPECT_TRUE(PageShows("/public/profile/contribution", "700 серебра"));

    NewPlayer();
    client = players.back();
    EXPECT_TRUE(PageShows("/public/clan", "costs 5\u00A0000 silver"));
}

TEST_F(ServerClanTest, NoPageHasAnEnglishWordForARussian)
{
    client.Ask("/player/save",
        {{"data", R"({"LanguageIndex": 30, "OverallBattleStatisticsJson": "{\"TotalFrags\": 71}"})"},
            {"lastTimestamp", std::to_string(now)}});
    EXPECT_TRUE(PageShows("/public/profile/", "71"));
    // Tags and the names that stay Latin in any language are removed first. Two or more Latin
    // letters in a row that are still left count as a foreign word, and the rest of their line is
    // caught for the message.
    const std::regex markup("<[^>]*>|Rust|Never shiny|Player1|Dustline"), word("[A-Za-z]{2,}[^\n]*");
    for (const char* path : {"/public/clan", "/public/clan/search", "/public/profile/", "/public/profile/shop",
             "/public/profile/contribution", "/public/profile/feedback", "/eula", "/privacy"})
    {
        std::string page = client.OpenPage(path);
        // This must stop the test: without the menu the position below would be npos, and substr
        // would throw. Text ahead of the menu is not examined.
        ASSERT_NE(page.find("<nav>"), std::string::npos) << path;
        page = std::regex_replace(page.substr(page.find("<nav>")), markup, "");
        std::smatch found;
        EXPECT_FALSE(std::regex_search(page, found, word)) << path << ": " << found.str();
    }
    EXPECT_NE(client.Get("/eula").Body.find("Не продавайте"), std::string::npos) << "a new player has no language yet";
    EXPECT_NE(client.Get("/en/privacy").Body.find("a hash of your password"), std::string::npos);
}

TEST_F(ServerClanTest, OnlyALeaderChangesTheMottoAndTheEmblem)
{
    Page("/public/clan", "slogan=Ever+onward&image=clan_3");
    // The motto is refused for letters that cannot be shown, and the page says so. The soldier's
    // attempt below fails for his rank instead.
    EXPECT_NE(Page("/public/clan", "slogan=狐狸&image=clan_3").find("show some of these letters"), std::string::npos);
    NewMember();
    client = players.back();
    EXPECT_NE(Page("/public/clan", "slogan=Mine&image=clan_1").find("Not possible"), std::string::npos);
    Do(DataKey::GetScore);
    EXPECT_EQ(Clan()["slogan"].Text(), "Ever onward");
    EXPECT_TRUE(PageShows("/public/clan", "#clan_3")) << "a soldier's page shows no emblem but the clan's";
}

TEST_F(ServerClanTest, EachRankHasItsRights)
{
    NewMember();   // 2, the deputy
    NewMember();   // 3, an officer
    NewMember();   // 4, a soldier
    NewPlayer();   // 5, no member
    GiveRank(2, "DepCommander");
    GiveRank(3, "Officer");
    As(1, DataKey::ClanActionContribute, Give("Silver", 40000));

    // One row per request with the answers for players 1 to 5 in order. The rows build on each
    // other: what an earlier one has bought is gone from the coffers for the later ones. An empty
    // text stands for an answer without an error or a changed part of the profile.
    const struct
    {
        DataKey key;
        TestClient::Fields fields;
        std::string results[5];
    } cases[]{
        {DataKey::ClanActionPersonalFee, {{"fee", "10"}}, {"ClanInfo", "ClanInfo", "ClanInfo", "ClanInfo", NoClan}},
        {DataKey::ClanAtionCommonFee, {{"fee", "5"}}, {"ClanInfo", NotAllowed, NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionExclude, {{"playerId", "[]"}}, {"ClanInfo", "ClanInfo", NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "False"}},
            {"ClanInfo", "ClanInfo", "ClanInfo", "ClanInfo", NoClan}},   // only the leaders' requests take money
        {DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "True"}},
            {TooPoorClan, TooPoorClan, NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionIncrease, {}, {"ClanInfo", TooPoorClan, NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionBuffLevelUp, {{"id", "601"}}, {"ClanInfo", TooPoorClan, NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionBuffSelect, {{"id", "602"}}, {"ClanInfo", "ClanInfo", NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionRefuseMember, {{"playerId", "5"}},
            {"ClanInfo", "ClanInfo", NotAllowed, NotAllowed, NoClan}},
        {DataKey::ClanActionTournament, {}, {"", "", "", "", ""}},
        {DataKey::ClanActionClanInfoTop, {{"clanId", "1"}}, {"", "", "", "", ""}},
        {DataKey::ClanActionDecrease, {}, {"ClanInfo", NotAllowed, NotAllowed, NotAllowed, NoClan}},
    };
    for (const auto& [key, fields, results] : cases)
        for (int player = 1; player <= 5; ++player)
            EXPECT_EQ(As(player, key, fields), results[player - 1]) << engine::NameOf(key) << " by player " << player;
    As(1, DataKey::GetScore);
    // 40000 less two upkeeps of 5 places, one level and one bonus
    EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 40000 - 2 * 2500 - 20000 - 10000);
    // The 15 days from the founding and 15 for each of the two payments.
    EXPECT_EQ(Clan()["maintenanceEnds"].Whole(), now + 45 * 86400);
}

TEST_F(ServerClanTest, AnyMemberCanPayTheUpkeepOnceItHasRunOut)
{
    const int soldier = NewMember();
    As(1, DataKey::ClanActionContribute, Give("Silver", 40'000));
    // The first upkeep lasted 15 days, so it has been overdue for five.
    Later(20 * server::Day);
    // The first request pays 2500 and the second is answered without another payment. The new
    // period runs from now, not from the day on which the old one ended.
    for (int times = 0; times < 2; ++times)
    {
        EXPECT_EQ(As(soldier, DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "False"}}), "ClanInfo");
        EXPECT_EQ(Clan()["maintenanceEnds"].Whole(), now + 15 * server::Day);
        EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 37'500);
    }
}

TEST_F(ServerClanTest, TheCoffersPayTheUpkeepBeforeAClanWouldEnd)
{
    As(1, DataKey::ClanActionContribute, Give("Silver", 3000));
    // A clan lasts 60 days after its 15 paid ones. One second before that nothing has been taken
    // yet.
    Later(75 * server::Day - 1);
    EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 3000);
    Later(1);
    EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 500);
    EXPECT_EQ(Clan()["maintenanceEnds"].Whole(), now + 15 * server::Day);
    // The 500 silver that are left do not cover the 2500 of another period, so this time the clan
    // ends.
    Later(75 * server::Day);
    EXPECT_EQ(Clan().Write(), "{}") << "they were too low for another time";
}

TEST_F(ServerClanTest, TheCoffersPayNoMoreThanTheButtonShowed)
{
    const int deputy = NewMember();
    GiveRank(deputy, "DepCommander");
    As(1, DataKey::ClanActionContribute, Give("Silver", 90'000));
    for (const auto& [key, price] :
        {std::pair(DataKey::ClanActionIncrease, 20'000), {DataKey::ClanActionBuffLevelUp, 10'000}})
    {
        // The price that the player has seen goes along with the request, and the server compares
        // it with what it would take now.
        TestClient::Fields seen = Give("Silver", price);
        seen.emplace_back("id", "601");
        EXPECT_EQ(As(1, key, seen), "ClanInfo") << engine::NameOf(key);
        EXPECT_EQ(As(deputy, key, seen), BadRequest) << "the next level costs more";
    }
    // Only the commander's two purchases were paid: 90'000 - 20'000 - 10'000.
    EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 60'000);
}

TEST_F(ServerClanTest, AnAbsentDeputyDoesNotInheritTheCommand)
{
    const int deputy = NewMember(), soldier = NewMember();
    GiveRank(deputy, "DepCommander");
    now += 15 * server::Day;
    // The two who are present enter and fight after the 15 days, while the deputy does neither.
    // Otherwise his higher rank would make him the successor.
    for (int present : {1, soldier})
    {
        client = players[present - 1];
        client.Enter();
        FightOnce();
        // Written back, because As selects its client from the list and would otherwise use the
        // one from before the entry.
        players[present - 1] = client;
    }
    As(1, DataKey::ClanActionLeave);
    As(soldier, DataKey::GetScore);
    EXPECT_EQ(Member(soldier)["rank"].Int(), 1);
}

TEST_F(ServerClanTest, SmallGiftsFillNoList)
{
    for (int i = 0; i < 30; ++i)
        As(1, DataKey::ClanActionContribute, Give("Silver", 1));
    ASSERT_EQ(Clan()["contributionsLast"].Count(), 1u) << "a day's gifts are one entry";
    EXPECT_EQ(Clan()["contributionsLast"].Items()[0]["price"]["value"].Int(), 30);
    EXPECT_TRUE(PageShows("/public/profile/contribution", "30 silver"));
    now += server::Day;
    As(1, DataKey::ClanActionContribute, Give("Silver", 2));
    // The newest entry stands first, and a new day begins a new one.
    EXPECT_EQ(Clan()["contributionsLast"].Items().at(0)["price"]["value"].Int(), 2);

    // Writes 3000 old gifts, one for each day, straight into the database. The page has to stay
    // short and still show the present gift of 2 silver.
    server::Database(options.Database)
        .RunScript("WITH RECURSIVE days (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM days WHERE n < 3000) "
                   "INSERT INTO clan_gifts SELECT 1, n, 1, 'Gold', n * 86400, 7, 0 FROM days");
    const std::string page = client.OpenPage("/public/profile/contribution");
    EXPECT_NE(page.find("2 silver"), std::string::npos);
    EXPECT_LT(page.size(), 50'000u);
}

TEST_F(ServerClanTest, PaidPremiumDaysComeFirstAndStay)
{
    As(1, DataKey::ClanActionContribute, Give("Silver", 40000));
    As(1, DataKey::ClanActionContribute, Give("Gold", 500));
    // A lambda with an ASSERT has to return nothing; the macro leaves only the lambda and not the
    // test.
    auto pay = [&](const char* premium) {
        ASSERT_EQ(As(1, DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", premium}}), "ClanInfo");
    };
    pay("False");
    EXPECT_FALSE(Clan()["maintenancePremium"].Bool());
    pay("True");
    pay("False");
    // The 15 days of the founding and three periods of 15 days.
    EXPECT_EQ(Clan()["maintenanceEnds"].Whole(), now + 60 * server::Day);
    EXPECT_TRUE(Clan()["maintenancePremium"].Bool()) << "a standard payment takes no premium day away";
    // The premium period was bought second but counts as the first, so it is over after 15 days
    // although the upkeep goes on.
    now += 15 * server::Day;
    EXPECT_FALSE(client.Enter()["ClanInfo"]["maintenancePremium"].Bool()) << "only one period was premium";
}

TEST_F(ServerClanTest, ConfirmingTheChosenBonusLocksNothing)
{
    // Choosing the bonus that is already active starts no lock, so the change to the other one
    // goes through. That change does start it, and the way back is refused.
    EXPECT_EQ(As(1, DataKey::ClanActionBuffSelect, {{"id", "601"}}), "ClanInfo");
    EXPECT_EQ(As(1, DataKey::ClanActionBuffSelect, {{"id", "602"}}), "ClanInfo");
    EXPECT_EQ(As(1, DataKey::ClanActionBuffSelect, {{"id", "601"}}), "CLAN_SWITCH_BUFF_DENIED");
}

TEST_F(ServerClanTest, TheCommonFeeIsAFloor)
{
    const int second = NewMember();
    As(second, DataKey::ClanActionPersonalFee, {{"fee", "20"}});
    // Each row gives the common fee and what then applies to the commander and to the member who
    // chose 20. A common fee of 50 lifts both, and under one of 5 the member's own 20 returns.
    for (const auto& [common, first, other] : {std::tuple(50, 50, 50), {5, 5, 20}, {0, 0, 20}})
    {
        As(1, DataKey::ClanAtionCommonFee, {{"fee", std::to_string(common)}});
        EXPECT_EQ(Member(1)["fee"].Int(), first) << common;
        EXPECT_EQ(Member(second)["fee"].Int(), other) << common;
    }
    As(1, DataKey::ClanAtionCommonFee, {{"fee", "20"}});
    As(second, DataKey::ClanActionPersonalFee, {{"fee", "60"}});
    // A personal fee equal to the common one is not kept as a choice of his own, so it goes down
    // to 0 with the common fee.
    As(second, DataKey::ClanActionPersonalFee, {{"fee", "20"}});
    As(1, DataKey::ClanAtionCommonFee, {{"fee", "0"}});
    EXPECT_EQ(Member(second)["fee"].Int(), 0) << "whoever goes back to the common fee follows it";
}

TEST_F(ServerClanTest, TheCommanderIsAskedBeforeHeHandsTheClanOver)
{
    const int second = NewMember();
    As(1, DataKey::ClanActionContribute, Give("Silver", 50'000));
    client = players[0];
    const std::string form = "member=2&rank=Commander", page = Page("/public/clan", form);
    // The question names the heir and what the coffers hold, and it carries the field that
    // confirms the choice.
    for (const char* part : {"Player2 gets the command", "50\u00A0000 silver", "isSure"})
        EXPECT_NE(page.find(part), std::string::npos) << part;
    EXPECT_EQ(Member(second)["rank"].Int(), 4);
    Page("/public/clan", form + "&isSure=1");
    profile = client.Profile();
    // Both ranks in one number: the new commander's 1 gives 10, and the former one's 2 shows that
    // he stays as deputy.
    EXPECT_EQ(Member(second)["rank"].Int() * 10 + Member(1)["rank"].Int(), 12);
}

TEST_F(ServerClanTest, TheSearchOffersOnlyWhatTheClansAccept)
{
    const int player = NewPlayer();
    const std::string search = "/public/clan/search", button = "Ask to join";
    client = players.back();
    EXPECT_TRUE(PageShows(search, button));
    As(player, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    EXPECT_TRUE(PageShows(search, "Asked"));
    As(1, DataKey::ClanActionRefuseMember, {{"playerId", std::to_string(player)}});
    client = players.back();
    EXPECT_TRUE(PageShows(search, "Refused"));
    EXPECT_FALSE(PageShows(search, button));

    NewPlayer();
    // Four more members fill the five places. Player 3, who was created before them and has not
    // asked, can then see only that the clan is full.
    for (int members = 1; members < 5; ++members)
        NewMember();
    client = players[2];
    EXPECT_TRUE(PageShows(search, "Full"));
    EXPECT_FALSE(PageShows(search, button));
    client = players.back();
    // This leaves a place free, so it is no longer the full clan but the day's wait after leaving
    // that hides the button.
    Do(DataKey::ClanActionLeave);
    EXPECT_TRUE(PageShows(search, "Try again tomorrow"));
    EXPECT_FALSE(PageShows(search, button));
}

TEST_F(ServerClanTest, APlayerIsToldWhatBecameOfHisMembershipUntilHeHasAnswered)
{
    const int player = NewPlayer();
    const TestClient::Fields him{{"playerId", std::to_string(player)}}, clan{{"clanId", "1"}};
    int64_t known = 0;
    // Reads the news twice, answers it and checks that it is gone. The number of the news must
    // exceed that of the last one, since a client tells by it that there is something new.
    const auto expectNews = [&](const std::string& text, int fee) {
        for (int times = 0; times < 2; ++times)   // the first answer may be lost
        {
            As(player, DataKey::GetClanChatMessages);
            EXPECT_GT(answer["clanNews"].Whole(), known) << text;
            EXPECT_EQ(profile["ClanNews"], answer["clanNews"]);
            ASSERT_EQ(profile["Notifications"].Count(), 1u) << text;
            const Json& notice = profile["Notifications"].Items()[0];
            // Compares text, clan and fee in one go, for example "UI_Mail_ClanFee_SoonRust30".
            EXPECT_EQ(notice["text"].Text() + notice["clan"].Text() + std::to_string(notice["fee"].Int()),
                text + "Rust" + std::to_string(fee));
        }
        known = answer["clanNews"].Whole();
        As(player, DataKey::NotificationCallback, {{"id", std::to_string(known)}, {"button", "OK"}});
        EXPECT_EQ(profile["Notifications"].Count(), 0u) << text;
    };
    As(1, DataKey::ClanAtionCommonFee, {{"fee", "60"}});
    As(player, DataKey::ClanActionAddRequest, clan);
    As(1, DataKey::ClanActionAcceptMember, him);
    expectNews("UI_Mail_ClanAcceptance_Text", 60);
    // The second change replaces the news of the first, so there is one notification. It says that
    // the fee is still to come, because 30 is a rise from 5.
    for (const char* fee : {"5", "30"})
        As(1, DataKey::ClanAtionCommonFee, {{"fee", fee}});
    expectNews("UI_Mail_ClanFee_Soon", 30);
    As(1, DataKey::ClanActionExclude, {{"playerId", "[" + std::to_string(player) + "]"}});
    expectNews("UI_Mail_ClanExclusion_Text", 0);

    now += server::Day;   // the fee counts
    As(1, DataKey::ClanActionSendInvite, him);
    As(player, DataKey::GetClanChatMessages);
    EXPECT_GT(answer["clanNews"].Whole(), known);
    const std::string id = profile["ClanNotification"].Items().at(0)["id"].Text();
    As(player, DataKey::ClanActionNotification, {{"id", id}, {"action", "AcceptClan"}});
    EXPECT_EQ(answer["clanNews"].Whole(), 0) << "he knows what he does himself";

    now += 76 * server::Day;
    // The founding paid for 15 days and nobody has paid since, so the clan has passed its 75 days
    // and ends. Entering again lets each player learn of it.
    for (TestClient& each : players)
        each.Enter();
    expectNews("UI_Mail_ClanDissolution_Text", 0);
}

TEST_F(ServerClanTest, AnInvitationLeavesTheUnreadExclusionStanding)
{
    const std::string id = std::to_string(NewMember());
    As(1, DataKey::ClanActionExclude, {{"playerId", "[" + id + "]"}});
    As(1, DataKey::ClanActionSendInvite, {{"playerId", id}});
    As(2, DataKey::GetScore);
    // The exclusion and the invitation are kept in separate lists, so the later one does not push
    // out the earlier one. Someone who was excluded sees an invitation at once, while a player who
    // left has to wait a day.
    ASSERT_EQ(profile["Notifications"].Count(), 1u);
    EXPECT_EQ(profile["Notifications"].Items()[0]["text"].Text(), "UI_Mail_ClanExclusion_Text");
    EXPECT_EQ(profile["ClanNotification"].Count(), 1u);
}

TEST_F(ServerClanTest, ANewCommanderIsToldHoweverHeBecameIt)
{
    NewMember();
    const auto expectCommand = [&](int player) {
        As(player, DataKey::GetScore);
        EXPECT_EQ(Member(player)["rank"].Int(), 1);
        ASSERT_GT(profile["Notifications"].Count(), 0u) << "player " << player;
        EXPECT_EQ(profile["Notifications"].Items().back()["text"].Text(), "UI_Mail_ClanCommand_Text");
    };
    // The confirmation rides along with the rank, as the form would otherwise only ask whether the
    // commander is sure.
    GiveRank(2, "Commander&isSure=1");
    expectCommand(2);
    As(2, DataKey::ClanActionLeave);
    EXPECT_EQ(profile["Notifications"].Count(), 0u);
    // Player 1 became the deputy when he handed over the command, so it falls back to him when
    // player 2 leaves.
    expectCommand(1);
}

TEST_F(ServerClanTest, SuppliesAreSoldWhileTheUpkeepIsPaid)
{
    const TestClient::Fields clanPatchKit{{"unitId", "1"}, {"json", R"([{"consumableId":14,"slotId":2,"count":1}])"}};
    As(1, DataKey::ClanActionContribute, Give("Silver", 50000));
    As(1, DataKey::ClanActionContribute, Give("Gold", 500));
    // Three things are needed for the purchase: a clan, the researched supply and a paid upkeep.
    // The test meets them one after the other and then lets the upkeep run out.
    EXPECT_EQ(As(1, DataKey::BuyConsumable, clanPatchKit), BadRequest) << "not researched";
    ASSERT_EQ(As(1, DataKey::ClanActionConsumableLevelUp, {{"id", "14"}}), "ClanInfo");
    EXPECT_EQ(As(1, DataKey::BuyConsumable, clanPatchKit), "Silver Tavro");
    now += 15 * server::Day;
    players[0].Enter();
    EXPECT_EQ(As(1, DataKey::BuyConsumable, clanPatchKit), BadRequest);

    const int64_t silver = profile["Silver"].Whole();
    const int battle = client.StartBattle();
    now += 180;
    // The battle uses the piece that was bought and earns nothing, so an unchanged balance means
    // that no other was bought for it.
    client.EndBattle(battle, R"({"events":[{"type":9,"parameterId":0,"unitId":1,"consumableId":14}]})");
    EXPECT_EQ(client.Profile()["Silver"].Whole(), silver) << "the refill follows the same rules";
}

TEST_F(ServerClanTest, ARepeatedReportTellsOfTheClanAsItIsNow)
{
    const int battle = client.StartBattle();
    now += 180;
    // Sends the same report each time through player 1's stored client, since the calls in between
    // select other players.
    const auto clanOfAnswer = [&] { return players[0].EndBattle(battle, "{}")["profileChanges"]["ClanInfo"]; };
    EXPECT_EQ(clanOfAnswer()["membersCount"].Int(), 1);
    NewMember();
    EXPECT_EQ(clanOfAnswer()["membersCount"].Int(), 2);
    As(1, DataKey::ClanActionLeave);
    EXPECT_TRUE(clanOfAnswer().IsNull());
}

TEST_F(ServerClanTest, WhoeverIsRefusedWaitsAWeek)
{
    const int player = NewPlayer();
    const TestClient::Fields him{{"playerId", std::to_string(player)}};
    auto ask = [&] { return As(player, DataKey::ClanActionAddRequest, {{"clanId", "1"}}); };
    auto invite = [&] { return As(1, DataKey::ClanActionSendInvite, him); };
    const std::string tooEarly = "CLAN_PLAYER_ALREADY_ADDED_REQUEST";

    EXPECT_EQ(invite(), "");
    As(player, DataKey::GetScore);
    As(player, DataKey::ClanActionNotification,
        {{"id", profile["ClanNotification"].Items().at(0)["id"].Text()}, {"action", "RefuseClan"}});
    // The refusal binds only the side that was refused: the clan has to wait before inviting
    // again, but the player may still ask. After the commander's refusal he has to wait too.
    EXPECT_EQ(invite(), tooEarly);
    EXPECT_EQ(ask(), "") << "he may still change his mind";
    As(1, DataKey::ClanActionRefuseMember, him);
    EXPECT_EQ(ask(), tooEarly);

    // Both waits end after a week. All players enter again, since more than a day has passed for
    // them.
    now += server::Week;
    for (TestClient& each : players)
        each.Enter();
    EXPECT_EQ(invite(), "");
    EXPECT_EQ(ask(), "");
}

TEST_F(ServerClanTest, AFullListDropsItsOldestEntry)
{
    const int player = NewPlayer(), clans = 21;
    const TestClient::Fields him{{"playerId", std::to_string(player)}};
    std::vector<int> commanders{1};
    // Each round takes place a second after the last, so the invitations and requests have
    // different times and a clear order.
    for (int clan = 1; clan <= clans; ++clan, ++now)
    {
        if (clan > 1)
        {
            commanders.push_back(NewPlayer());
            client = players.back();
            Page("/public/clan", "name=Clan+" + std::to_string(clan) + "&slogan=&image=clan_1");
        }
        EXPECT_EQ(As(commanders.back(), DataKey::ClanActionSendInvite, him), "") << clan;
        EXPECT_EQ(As(player, DataKey::ClanActionAddRequest, {{"clanId", std::to_string(clan)}}), "") << clan;
    }
    As(player, DataKey::GetScore);
    const std::vector<Json>& notices = profile["ClanNotification"].Items();
    // Of the 21 invitations the ten newest are shown, from clan 12 to clan 21. Of the requests 20
    // are kept, so just the one to the first clan has been dropped.
    ASSERT_EQ(notices.size(), 10u);
    EXPECT_EQ(notices.front()["ClanInfo"]["name"].Text(), "Clan 12");
    EXPECT_EQ(notices.back()["ClanInfo"]["name"].Text(), "Clan 21");

    const std::string isGone = "CLAN_PLAYER_IS_NOT_IN_CLAN";
    EXPECT_EQ(As(commanders[0], DataKey::ClanActionAcceptMember, him), isGone) << "only 20 requests are kept";
    EXPECT_EQ(As(commanders[1], DataKey::ClanActionAcceptMember, him), "ClanInfo");
}

TEST_F(ServerClanTest, AMemberGetsNoEarlierInvitationShown)
{
    const int player = NewPlayer();
    const std::string id = std::to_string(player);
    As(1, DataKey::ClanActionSendInvite, {{"playerId", id}});
    As(player, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    ASSERT_EQ(As(1, DataKey::ClanActionAcceptMember, {{"playerId", id}}), "ClanInfo");
    As(player, DataKey::GetScore);
    // He came in by his own request, so the unanswered invitation would be pointless and must not
    // be shown to a member.
    EXPECT_EQ(profile["ClanNotification"].Count(), 0u);
}

TEST_F(ServerClanTest, AnInvitationWaitsUntilThePlayerCanJoin)
{
    const int player = NewPlayer(), founder = NewPlayer();
    const TestClient::Fields him{{"playerId", std::to_string(player)}};
    client = players.back();
    Page("/public/clan", "name=Dust&slogan=&image=clan_1");
    As(founder, DataKey::ClanActionSendInvite, him);
    As(player, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    As(1, DataKey::ClanActionAcceptMember, him);
    As(player, DataKey::ClanActionLeave);
    // Having left Rust, he may join no clan for a day. The invitation from Dust is hidden for that
    // time but not deleted.
    EXPECT_EQ(profile["ClanNotification"].Count(), 0u);
    Later(server::Day);
    client = players[player - 1];
    EXPECT_EQ(client.Profile()["ClanNotification"].Count(), 1u);
}

TEST_F(ServerClanTest, AnInvitationWaitsUntilTheClanHasAPlace)
{
    // A copy, not a reference: NewMember adds to the list, which may move its elements.
    TestClient player = players[NewPlayer() - 1];
    As(1, DataKey::ClanActionSendInvite, {{"playerId", "2"}});
    int last = 0;
    // The founder and these four fill the five places. The invitation disappears meanwhile and
    // returns when one of them leaves.
    for (int places = 4; places > 0; --places)
        last = NewMember();
    EXPECT_EQ(player.Profile()["ClanNotification"].Count(), 0u);
    As(last, DataKey::ClanActionLeave);
    EXPECT_EQ(player.Profile()["ClanNotification"].Count(), 1u);
}

TEST_F(ServerClanTest, PlayersComeAndGo)
{
    int second = NewMember(), third = NewMember(), fourth = NewPlayer();
    const std::string fourthId = std::to_string(fourth);
    EXPECT_EQ(As(second, DataKey::ClanActionAddRequest, {{"clanId", "1"}}), "CLAN_MEMBER_ALREADY_IN_CLAN");
    // Accepting someone who is already a member is no error, since two leaders may press the
    // button at the same time.
    EXPECT_EQ(As(1, DataKey::ClanActionAcceptMember, {{"playerId", std::to_string(second)}}), "ClanInfo")
        << "another leader was faster";
    EXPECT_EQ(As(fourth, DataKey::ClanActionAddRequest, {{"clanId", "1"}}), "");
    EXPECT_EQ(As(fourth, DataKey::ClanActionAddRequest, {{"clanId", "1"}}), "CLAN_PLAYER_ALREADY_ADDED_REQUEST");
    As(1, DataKey::GetClanChatMessages);
    EXPECT_EQ(answer["requests"].Items().at(0)["nickName"].Text(), "Player4");
    EXPECT_EQ(As(1, DataKey::ClanActionRefuseMember, {{"playerId", fourthId}}), "ClanInfo");
    EXPECT_EQ(As(1, DataKey::ClanActionAcceptMember, {{"playerId", fourthId}}), "CLAN_PLAYER_IS_NOT_IN_CLAN");

    // The refusal above blocks a new request from the player, but not an invitation from the clan.
    EXPECT_EQ(As(1, DataKey::ClanActionSendInvite, {{"playerId", fourthId}}), "");
    EXPECT_EQ(As(1, DataKey::ClanActionSendInvite, {{"playerId", fourthId}}), "CLAN_PLAYER_ALREADY_ADDED_REQUEST");
    As(fourth, DataKey::GetScore);
    const Json invitation = profile["ClanNotification"].Items().at(0);
    EXPECT_EQ(invitation["ClanInfo"]["name"].Text(), "Rust");
    auto reply = [&](const char* action) {
        return As(fourth, DataKey::ClanActionNotification, {{"id", invitation["id"].Text()}, {"action", action}});
    };
    EXPECT_EQ(reply("PostponeClan"), "");
    // The default of true makes the check fail if the field is missing.
    EXPECT_FALSE(profile["ClanNotification"].Items().at(0)["IsShowHoldOverButton"].Bool(true));
    EXPECT_EQ(reply("AcceptClan"), "");
    EXPECT_EQ(Clan()["membersCount"].Int(), 4);
    // The invitation was used up by the first answer, so the same one cannot be accepted twice.
    EXPECT_EQ(reply("AcceptClan"), BadRequest);

    EXPECT_EQ(As(1, DataKey::ClanActionExclude, {{"playerId", "[1]"}}), "CLAN_CAN_NOT_REMOVE_COMMANDER");
    EXPECT_EQ(As(1, DataKey::ClanActionExclude, {{"playerId", "[4]"}}), "ClanInfo");
    As(fourth, DataKey::GetScore);
    EXPECT_EQ(Clan().Write(), "{}");

    GiveRank(third, "Officer");
    // The answer carries the end of the ban as well, because whoever leaves has to wait a day
    // before joining a clan.
    EXPECT_EQ(As(1, DataKey::ClanActionLeave), "ClanInfo EndBanTimeForJoinClan");
    EXPECT_EQ(changes["ClanInfo"]["membersCount"].Int(), 2);
    EXPECT_EQ(As(1, DataKey::ClanActionAddRequest, {{"clanId", "1"}}), "CLAN_BAN_ON_ENTRY");
    EXPECT_EQ(answer["EndBanTimeForJoinClan"].Whole(), now + 86400);
    As(third, DataKey::GetScore);
    EXPECT_EQ(Member(third)["rank"].Int(), 1) << "the best rank takes over";
    As(third, DataKey::ClanActionLeave);
    As(second, DataKey::ClanActionLeave);
    // When the last member leaves, the clan is gone, and a request for it finds nothing.
    EXPECT_EQ(As(second, DataKey::ClanActionClanInfoTop, {{"clanId", "1"}}), BadRequest) << "the clan has ended";
}

TEST_F(ServerClanTest, ABattleFillsTheCoffers)
{
    As(1, DataKey::ClanActionPersonalFee, {{"fee", "10"}});
    FightOnce();
    profile = client.Profile();
    // The battle earns 200 silver, of which 10 % or 20 go to the coffers.
    EXPECT_EQ(profile["Silver"].Int(), 95000 + 200 - 20);
    EXPECT_EQ(Clan()["coffersAccount"].Items()[1]["value"].Int(), 20);
    EXPECT_EQ(Clan()["score"].Int(), 20) << "the experience";
}

TEST_F(ServerClanTest, AHigherFeeCountsADayAfterItWasSet)
{
    NewMember();
    // Each row sets a common fee, waits and then fights; taken is the percentage that the battle
    // pays. The rows follow each other in time, so a fee that is in force or on its way carries
    // over to the next.
    const struct
    {
        int set, hoursLater, taken;
        const char* text;
    } cases[]{
        {60, 23, 0, "UI_Mail_ClanFee_Soon"},
        {40, 23, 0, "UI_Mail_ClanFee_Soon"},   // a day after this one
        {40, 24, 40, "UI_Mail_ClanFee_Text"},
        {60, 0, 40, "UI_Mail_ClanFee_Soon"},
        {30, 0, 30, "UI_Mail_ClanFee_Text"},
        {30, 24, 30, "UI_Mail_ClanFee_Text"},
        {50, 25, 50, "UI_Mail_ClanFee_Text"},
        {0, 0, 0, "UI_Mail_ClanFee_Text"},
    };
    for (const auto& [set, hoursLater, taken, text] : cases)
    {
        SCOPED_TRACE(testing::Message() << set << "% for " << hoursLater << " hours");
        As(1, DataKey::ClanAtionCommonFee, {{"fee", std::to_string(set)}});
        Later(hoursLater * server::Hour);
        client = players[1];
        EXPECT_EQ(client.Profile()["Notifications"].Items().back()["text"].Text(), text);
        EXPECT_EQ(FightOnce()["clanFee"].Int(), taken);
    }
}

TEST_F(ServerClanTest, ANewMemberHearsOfAFeeThatWasRaisedSinceHisInvitation)
{
    const int player = NewPlayer();
    As(1, DataKey::ClanActionSendInvite, {{"playerId", std::to_string(player)}});
    As(player, DataKey::GetScore);
    const Json invitation = profile["ClanNotification"].Items().at(0);
    EXPECT_EQ(invitation["ClanInfo"]["commonFee"].Int(), 0);
    As(1, DataKey::ClanAtionCommonFee, {{"fee", "60"}});
    As(player, DataKey::ClanActionNotification, {{"id", invitation["id"].Text()}, {"action", "AcceptClan"}});
    const auto expectNews = [&](const char* text, int fee) {
        ASSERT_EQ(profile["Notifications"].Count(), 1u);
        EXPECT_EQ(profile["Notifications"].Items()[0]["text"].Text(), text);
        EXPECT_EQ(profile["Notifications"].Items()[0]["fee"].Int(), fee);
    };
    // He accepted an offer that named 0, so he is told at once that 60 is on its way.
    expectNews("UI_Mail_ClanFee_Soon", 60);

    As(1, DataKey::ClanAtionCommonFee, {{"fee", "0"}});
    As(player, DataKey::ClanActionPersonalFee, {{"fee", "10"}});
    // A fee that the member sets himself needs no warning and counts immediately.
    expectNews("UI_Mail_ClanFee_Text", 10);
}

TEST_F(ServerClanTest, ALateReportPaysNoHigherFeeThanItsBattleBeganWith)
{
    NewPlayer();
    client = players[1];
    // Three battles begin under different terms: this one before he is a member, the next at 10 %
    // and the last when the 60 % count. Each report pays by its own battle's start, although all
    // three arrive after the rise.
    const int withoutClan = client.StartBattle();
    As(2, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    As(1, DataKey::ClanActionAcceptMember, {{"playerId", "2"}});
    As(2, DataKey::ClanActionPersonalFee, {{"fee", "10"}});
    const int withTenPercent = client.StartBattle();
    As(1, DataKey::ClanAtionCommonFee, {{"fee", "60"}});
    Later(server::Day);
    client = players[1];
    EXPECT_EQ(FightOnce()["clanFee"].Int(), 60);
    EXPECT_EQ(End(withTenPercent)["clanFee"].Int(), 10);
    EXPECT_EQ(End(withoutClan)["clanFee"].Int(), 0);
}

/// Four weeks of a clan that fights, gives, changes its fee and pays its upkeep.
TEST_F(ServerClanTest, EachCoinOfTheCoffersIsAccountedForAndListed)
{
    // The prizes are what the first three places of the weekly table get in gold.
    constexpr int members = 3, weeks = 4, weeklyPrizes[members]{30, 20, 10};
    for (int id = 2; id <= members; ++id)
        NewMember();
    NewPlayer();
    client = players.back();
    // A second clan has to exist and fight, as a clan without a rival wins no prize.
    Page("/public/clan", "name=Dust&slogan=&image=clan_1");

    // A fixed seed gives the same fees and gifts in each run, so a failure can be repeated.
    std::mt19937 random(7);
    int64_t coffers = 0, givenThisWeek = 0;
    for (int day = 0; day < weeks * 7; ++day)
    {
        int64_t gold[members];
        for (int i = 0; i < members; ++i)
            gold[i] = players[i].Profile()["Gold"].Whole();
        // Worked out before the clock moves: afterwards the end of the week would already be the
        // next one.
        const bool weekEnds = calendar.EndOfWeek(now) <= now + server::Day;
        Later(server::Day);
        for (int i = 0; weekEnds && i < members; ++i)
        {
            profile = players[i].Profile();
            const Json& notice = profile["ClanNotification"].Items().at(0);
            // The notice of the past week names all that its members gave, with the fees included.
            // It is compared before the sum is set back for the new week.
            EXPECT_EQ(notice["investment"].Whole(), givenThisWeek) << "fees count as given";
            EXPECT_EQ(profile["Gold"].Whole(), gold[i] + weeklyPrizes[i] + notice["award"]["value"].Whole());
        }
        givenThisWeek = weekEnds ? 0 : givenThisWeek;

        if (day % 3 == 0)
            As(1, DataKey::ClanAtionCommonFee, {{"fee", std::to_string(random() % 61)}});
        int64_t fees = 0;
        for (int id = 1; id <= members; ++id)
        {
            client = players[id - 1];
            const int64_t silver = client.Profile()["Silver"].Whole(), gift = 1 + int64_t(random() % 500);
            const Json result = FightOnce();
            const int64_t earned = result["award"].Items().at(0)["value"].Whole();
            // Whole numbers are divided, so the fee is rounded down in the clan's disfavour, for
            // example 199 × 10 / 100 = 19.
            const int64_t fee = earned * result["clanFee"].Whole() / 100;
            As(id, DataKey::ClanActionContribute, Give("Silver", int(gift)));
            EXPECT_EQ(profile["Silver"].Whole(), silver + earned - fee - gift);
            fees += fee;
            coffers += fee + gift;
            givenThisWeek += fee + gift;
            EXPECT_EQ(Coffers(), coffers);
        }
        client = players.back();
        FightOnce();
        // Every 14th day is just within the 15 days of a period, so the upkeep does not lapse and
        // each payment takes 2500.
        if (day % 14 == 13)
        {
            EXPECT_EQ(As(1, DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "False"}}), "ClanInfo");
            coffers -= 2500;
        }
        As(1, DataKey::GetScore);
        EXPECT_EQ(Coffers(), coffers);

        int64_t listed = 0, listedFees = 0, lines = 0;
        for (const Json& entry : Clan()["contributions"].Items())
            listed += entry["price"]["value"].Whole();
        // The fees of one day form a single line for the whole clan, dated with the start of the
        // day.
        for (const Json& entry : Clan()["contributionsLast"].Items())
            if (entry["isFee"].Bool() && entry["time"].Whole() == calendar.DayOf(now) * server::Day)
                listedFees += entry["price"]["value"].Whole(), ++lines;
        EXPECT_EQ(listed, givenThisWeek);
        EXPECT_EQ(Clan()["contributions"].Count(), size_t(members)) << "one line for each, with his fees";
        EXPECT_EQ(listedFees, fees);
        // The comparison gives 1 or 0: one line if anything was taken, none on a day without fees.
        EXPECT_EQ(lines, fees > 0) << "one line for all members";
    }
}

TEST_F(ServerClanTest, TheWeekEndsWithPrizesAndNewLeagues)
{
    NewPlayer();
    client = players[1];
    Page("/public/clan", "name=Dust&slogan=&image=clan_1");
    const auto everybodyFights = [&] {
        // Player 1 comes last, so the current client is his when the lambda returns.
        for (const TestClient& player : {players[1], players[0]})
        {
            client = player;
            FightOnce();
        }
    };
    everybodyFights();
    int gold = client.Profile()["Gold"].Int();
    // One second before the end nothing may be paid yet; the next second brings the prizes.
    now = calendar.EndOfWeek(now) - 1;
    EXPECT_EQ(client.Profile()["Gold"].Int(), gold);
    now += 1;
    profile = client.Profile();
    // 30 for the first player, 25 for each member of the first clan of the lowest league
    EXPECT_EQ(profile["Gold"].Int(), gold + 30 + 25);
    EXPECT_EQ(profile["weeklyAwards"]["world"]["place"].Int(), 1);
    ASSERT_EQ(profile["ClanNotification"].Count(), 2u);
    EXPECT_EQ(profile["ClanNotification"].Items()[0]["league"].Int(), 4) << "in which the prize was won";
    EXPECT_EQ(profile["ClanNotification"].Items()[1]["league"].Int(), 3);
    EXPECT_EQ(Clan()["league"].Int(), 3);
    EXPECT_EQ(Clan()["score"].Int(), 0);
    EXPECT_EQ(Member(1)["battleRatingPrev"].Int(), 20);
    EXPECT_EQ(Member(1)["prize"]["value"].Int(), 25) << "last week's, not the 50 of the new league";
    // The first profile after the end of the week has told of the award. The next one leaves it
    // out and pays nothing more.
    EXPECT_FALSE(client.Profile().Find("weeklyAwards")) << "told once";
    EXPECT_EQ(client.Profile()["Gold"].Int(), gold + 30 + 25);

    As(1, DataKey::ClanActionTournament);
    // The leagues are counted from 1 in the profile, so the lowest one, number 4, has the index 3
    // here.
    const Json& winner = answer["tournament"]["previous"].Items()[3]["result"].Items().at(0);
    EXPECT_EQ(winner["score"].Int(), 20);
    EXPECT_EQ(winner["prize"]["value"].Int(), 25);

    everybodyFights();
    now = calendar.EndOfWeek(now);
    const Json notices = client.Profile()["ClanNotification"];
    ASSERT_EQ(notices.Count(), 2u) << "a prize and a new league, without those of the week before";
    EXPECT_EQ(notices.Items()[1]["league"].Int(), 2);

    // The upkeep from the founding ended long ago, and the coffers are empty because no fee was
    // set and nothing was given.
    now += 80 * 86400;
    EXPECT_EQ(client.Enter()["ClanInfo"].Write(), "{}") << "nobody has paid the upkeep for 60 days";
}

TEST_F(ServerClanTest, LastWeeksPrizeIsShownThoughTheOnlyRivalHasDissolved)
{
    NewPlayer();
    client = players[1];
    Page("/public/clan", "name=Dust&slogan=&image=clan_1");
    for (const TestClient& player : players)
    {
        client = player;
        FightOnce();
    }
    now = calendar.EndOfWeek(now);
    // The only member of Dust leaves and the clan ends with him. The prize that Rust won against
    // it last week must still be shown.
    As(2, DataKey::ClanActionLeave);
    EXPECT_EQ(Clan().Write(), "{}");
    client = players[0];
    profile = client.Profile();
    EXPECT_EQ(Member(1)["prize"]["value"].Int(), 25);
}

TEST_F(ServerClanTest, AClanThatIsAloneOnTheServerWinsNoPrizeAndStaysInItsLeague)
{
    const auto expectNoPrize = [&](const char* week) {
        As(1, DataKey::ClanActionTournament);
        const Json& clan = answer["tournament"][week].Items()[3]["result"].Items().at(0);
        EXPECT_EQ(clan["score"].Int(), 20) << week;
        // The default of -1 tells a prize of 0 from a missing one, which would fail.
        EXPECT_EQ(clan["prize"]["value"].Int(-1), 0) << week;
    };
    FightOnce();
    expectNoPrize("current");
    const int gold = client.Profile()["Gold"].Int();
    now = calendar.EndOfWeek(now);
    profile = client.Profile();
    // The player's own prize does not depend on a rival clan, so these 30 are all that he gets.
    EXPECT_EQ(profile["Gold"].Int(), gold + 30) << "for the first player";
    expectNoPrize("previous");
    EXPECT_EQ(profile["ClanNotification"].Count(), 0u);
    EXPECT_EQ(Clan()["league"].Int(), 4);
    EXPECT_EQ(Member(1)["prize"]["value"].Int(), 0);
}

TEST_F(ServerClanTest, LinesAreReadByThoseWhoMay)
{
    NewMember();
    NewPlayer();
    auto linesOf = [&](const Json& lines) {
        std::string text;
        for (const Json& line : lines.Items())
            text += line["message"].Text() + "|";
        return text;
    };
    const TestClient::Fields hello{{"room", "country"}, {"message", "hello"}},
        secret{{"room", "clan"}, {"message", "psst"}};

    EXPECT_EQ(As(1, DataKey::SetChatMessage, hello), "");
    EXPECT_EQ(linesOf(answer["messages"]["country"]["messages"]), "hello|");
    EXPECT_EQ(As(2, DataKey::SetClanChatMessage, secret), "");
    // Player 3 is in no clan, so he can neither write there nor, as checked below, get that room
    // with his messages.
    EXPECT_EQ(As(3, DataKey::SetClanChatMessage, secret), NoClan);
    As(1, DataKey::GetChatMessages);
    EXPECT_EQ(linesOf(answer["messages"]["clan"]["messages"]), "psst|");
    EXPECT_EQ(answer["messages"]["country"]["messages"].Items()[0]["clanName"].Text(), "Rust");
    // The number is that of the last line already known, so the country's only line is not sent
    // again. The count below is 1 because the clan's line came after it.
    As(1, DataKey::GetChatMessages, {{"country", "1"}});
    EXPECT_EQ(linesOf(answer["messages"]["country"]["messages"]), "");
    As(1, DataKey::CheckForNewMessagesChat, {{"lastMessageId", "1"}});
    EXPECT_EQ(answer["count"].Int(), 1);

    As(3, DataKey::AddToBlackList, {{"playerId", "1"}});
    As(3, DataKey::GetChatMessages);
    // The blacklist hides the line of player 1 from player 3 alone; it stays in the room.
    EXPECT_EQ(linesOf(answer["messages"]["country"]["messages"]), "");
    EXPECT_FALSE(answer["messages"].Find("clan"));

    // Refused are texts without a visible letter, a blank line within the text, more than 200
    // characters and a Latin letter with three accents piled on it.
    for (const std::string& text : {std::string(), std::string("  "), std::string(200, '\n'), std::string("a\n\nb"),
             std::string("\u200B"), std::string(201, 'x'), std::string("o\u0301\u0301\u0301ps")})
        EXPECT_EQ(
            As(1, DataKey::SetChatMessage, {{"room", "country"}, {"message", text}}), "INTERNAL_INVALID_CHAT_MESSAGE");
    // Several marks on one letter are normal in these scripts, so the rule that refuses the piled
    // accents must let them through.
    for (const char* text : {"နို့", "ਜ਼ੂੰ", "སྒྲུཾ"})   // with up to four marks on a letter
        EXPECT_EQ(As(1, DataKey::SetChatMessage, {{"room", "country"}, {"message", text}}), "") << text;
    EXPECT_EQ(As(2, DataKey::ChatBan, {{"playerId", "1"}}), BadRequest) << "no moderator";
    As(1, DataKey::SendBattleChatMessage, {{"team", "1"}, {"message", "left!"}});
    // The chat of a battle answers with a plain list and has no rooms.
    EXPECT_EQ(linesOf(answer["messages"]), "left!|");
}
