#include "tests/game/road/SampleWorldTest.h"

#include "engine/base/Json.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/Manager.h"
#include "server/requests/Routes.h"
#include "tests/server/TestClient.h"

using namespace engine;
using namespace KV;

namespace
{
std::string IdOf(TestClient& player)
{
    return std::to_string(
        player.Ask("/player/save", {{"data", "{}"}, {"timestamp", "0"}, {"lastTimestamp", "0"}})["profile"]["playerId"]
            .Int());
}

void Request(TestClient& player, DataKey key, TestClient::Fields fields)
{
    EXPECT_EQ(player.Ask(server::Routes::PathOf(key), std::move(fields))["status"].Int(), 1) << NameOf(key);
}

void SubmitClanPage(TestClient& player, const std::string& form)
{
    player.Post("/public/clan", form + "&token=" + player.Token, "");
}
}

void SampleWorldTest::FillWorld()
{
    for (const char* name : {"Sandpiper", LongName, CyrillicName, MarkupName})
        others.push_back(OtherPlayer(name));
    while (others.size() < 30)
        others.push_back(OtherPlayer("Driver " + std::to_string(others.size() + 1)));
    FoundClans();
    Fight(others, 30);

    Later(Week - Day);
    for (TestClient& player : others)
        player.Enter();
    Request(others[0], DataKey::SetChatMessage, {{"room", "country"}, {"message", "Anybody for the Salt Yard?"}});
    Later(Day);
    for (TestClient& player : others)
        player.Enter();
    Request(others[2], DataKey::SetChatMessage, {{"room", "country"}, {"message", "Привет всем!"}});
    Request(others[3], DataKey::SetChatMessage, {{"room", "country"}, {"message", "<i>not slanted</i>"}});
    Fight(others, 30);
}

void SampleWorldTest::FoundClans()
{
    size_t founder = 0;
    for (const std::string name : {"Rust", "Dune+Rats", "Scrapyard", "Sidewinders", "Tin+Cans"})
        SubmitClanPage(others[founder++], "name=" + name + "&slogan=Never+shiny&image=clan_2");

    TestClient& commander = others[0];
    size_t next = founder;
    for (const std::string rank : {"DepCommander", "Officer", "Soldier"})
    {
        TestClient& member = others[next++];
        Request(member, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
        Request(commander, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(member)}});
        SubmitClanPage(commander, "member=" + IdOf(member) + "&rank=" + rank);
    }
    Request(others[next++], DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    Request(commander, DataKey::ClanActionSendInvite, {{"playerId", IdOf(others[next])}});
}

void SampleWorldTest::Fight(std::span<TestClient> players, int kills)
{
    std::vector<std::string> battles;
    for (TestClient& player : players)
        battles.push_back(
            std::to_string(player.Ask("/battle/start", {{"roomName", "r"}, {"json", "{}"}})["battleId"].Int()));
    Later(5 * Minute);
    for (size_t i = 0; i < players.size(); ++i)
    {
        Json events = Json::List();
        for (int kill = int(i); kill < kills; ++kill)
            events.Add(Json::Object({{"type", 7}, {"parameterId", 6}, {"unitId", 1}, {"victimId", 900 + kill}}));
        const Json report = Json::Object(
            {{"battleResult", 2}, {"isProperBattleEnd", 1}, {"isEnoughPlayers", true}, {"events", events}});
        EXPECT_EQ(
            players[i].Ask("/battle/end", {{"battleId", battles[i]}, {"json", report.Write()}})["status"].Int(), 1);
    }
}

TestClient SampleWorldTest::Me() const
{
    TestClient me = NewClient();
    me.Token = Http::Manager::Instance().sessionToken;
    return me;
}
