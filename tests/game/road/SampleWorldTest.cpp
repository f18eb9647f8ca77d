/*
 * Fills a test server with the traces of thirty players: clans, two rounds of battles a week
 * apart, gifts and chat. FillWorld builds the shared list of others and then calls the remaining
 * steps in a fixed order. A position in that list stands for a role, so clans, gifts and chat all
 * rely on who was added first. Request and Fight check that the answer has status 1, while
 * moderator rights go straight into the database.
 */
#include "tests/game/road/SampleWorldTest.h"

#include "engine/base/text/Json.h"
#include "game/interfaces/data/DataKey.h"
#include "server/requests/Routes.h"
#include "server/store/Database.h"
#include "tests/server/TestClient.h"

using namespace engine;
using namespace KV;

// Sends a save with empty data and zero timestamps merely to read the id out of the profile in the
// answer.
std::string SampleWorldTest::IdOf(TestClient& player)
{
    return std::to_string(
        player.Ask("/player/save", {{"data", "{}"}, {"timestamp", "0"}, {"lastTimestamp", "0"}})["profile"]["playerId"]
            .Int());
}

void SampleWorldTest::Request(TestClient& player, DataKey key, TestClient::Fields fields)
{
    EXPECT_EQ(player.Ask(server::Routes::PathOf(key), std::move(fields))["status"].Int(), 1) << NameOf(key);
}

void SampleWorldTest::Say(TestClient& player, const std::string& text, const std::string& room)
{
    Request(player, room == "clan" ? DataKey::SetClanChatMessage : DataKey::SetChatMessage,
        {{"room", room}, {"message", text}});
}

void SampleWorldTest::MakeModerator(TestClient& player)
{
    server::Database(serverOptions.Database)
        .Run("UPDATE players SET moderator = 1 WHERE id = ?", std::stoi(IdOf(player)));
}

void SampleWorldTest::FillWorld()
{
    for (const char* name : {"Sandpiper", LongName, CyrillicName, MarkupName})
        others.push_back(OtherPlayer(name));
    // The four special names take the first places, so this loop adds "Driver 5" to "Driver 30".
    while (others.size() < 30)
        others.push_back(OtherPlayer("Driver " + std::to_string(others.size() + 1)));
    FoundClans();
    MakeModerator(others[Moderator]);
    Fight(others, 30);

    // This wait and the later one of a day add up to a week between the two fights, and the lines
    // said here are a day older than those of FillChat.
    Later(Week - Day);
    for (TestClient& player : others)
        player.Enter();
    Say(others[0], "Anybody for the Salt Yard?");
    Say(others[0], "Put 50 gold in the coffers. Good night.", "clan");
    Later(Day);
    for (TestClient& player : others)
        player.Enter();
    GiveToFirstClan();
    FillChat();
    Fight(others, 30);
}

void SampleWorldTest::GiveToFirstClan()
{
    // The members are those of clan 1: its founder at 0, and 5 and 7, who join in FoundClans.
    const std::tuple<size_t, const char*, const char*> gifts[] = {
        {0, "Gold", "50"}, {5, "Silver", "12000"}, {7, "Silver", "800"}};
    for (const auto& [member, currency, amount] : gifts)
        Request(others[member], DataKey::ClanActionContribute,
            {{"prices", Json::List({Json::Object({{"currency", currency}, {"value", amount}})}).Write()}});
}

void SampleWorldTest::FillChat()
{
    Say(others[1], LongestLine());
    Say(others[2], "Привет всем!");
    Say(others[3], "<i>not slanted</i>");
    Request(others[10], DataKey::BuySmileKit, {{"productCode", "stickers_road_faces"}});
    Say(others[10], "sticker_wow");
    Say(others[Moderator], "Keep it friendly, drivers. Save the ramming for the yard.");
    Say(others[11], "Brushfox or Millstone for a second car?");
    Say(others[5], "Upkeep is paid. Sharp shells are next.", "clan");
}

void SampleWorldTest::FoundClans()
{
    size_t founder = 0;
    for (const std::string name : {"Rust", "WWWWWWWWWWWWWWWW", "Scrapyard", "Sidewinders", "Tin+Cans"})
        others[founder++].SendForm("/public/clan", "name=" + name + "&slogan=Never+shiny&image=clan_2");

    TestClient& commander = others[0];
    // Places 0 to 4 are founders, 5 to 7 join and get ranks, 8 only asks to join and 9 is only
    // invited.
    size_t next = founder;
    for (const std::string rank : {"DepCommander", "Officer", "Soldier"})
    {
        TestClient& member = others[next++];
        Request(member, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
        Request(commander, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(member)}});
        commander.SendForm("/public/clan", "member=" + IdOf(member) + "&rank=" + rank);
    }
    Request(others[next++], DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    Request(commander, DataKey::ClanActionSendInvite, {{"playerId", IdOf(others[next])}});
}

void SampleWorldTest::Fight(std::span<TestClient> players, int kills)
{
    std::vector<int> battles;
    // Everyone starts before the clock moves, so the five minutes pass once for all battles.
    for (TestClient& player : players)
        battles.push_back(player.StartBattle());
    Later(5 * Minute);
    for (size_t i = 0; i < players.size(); ++i)
    {
        Json events = Json::List();
        // Player i reports kills - i victims: with 30 kills the first names 900 to 929 and the
        // thirtieth only 929. From i = kills on the list is empty.
        for (int kill = int(i); kill < kills; ++kill)
            events.Add(Json::Object({{"type", 7}, {"parameterId", 6}, {"unitId", 1}, {"victimId", 900 + kill}}));
        const Json report = Json::Object(
            {{"battleResult", 2}, {"isProperBattleEnd", 1}, {"isEnoughPlayers", true}, {"events", events}});
        EXPECT_EQ(players[i].EndBattle(battles[i], report.Write())["status"].Int(), 1);
    }
}
