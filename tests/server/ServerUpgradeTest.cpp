#include "engine/base/Files.h"
#include "game/interfaces/data/link/LoginProof.h"
#include "server/books/GameContent.h"
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;
namespace LoginProof = Http::LoginProof;

namespace
{

/// A server that finds the database of an older one: "Champion" leads a clan that has paid a premium upkeep. A common
/// fee of 10 was set there after "Champion " had chosen 20.
class ServerUpgradeTest : public ServerPlayerTest
{
protected:
    ServerUpgradeTest()
    {
        now = 1'798'436'800;   // a minute later
        server::Database(options.Database).RunScript(engine::ReadFile("tests/server/OldDatabase.sql").value().c_str());
        Start();
    }

    void EnterAs(int player)
    {
        client = NewClient();
        client.Device = "device " + std::to_string(player);
        profile = client.Enter();
    }
};

}

TEST_F(ServerUpgradeTest, PlayersKeepNamesThatAreRefusedNow)
{
    for (const auto& [player, name] :
        {std::pair(1, "Champion"), {2, "Champion "}, {3, "Sand\u200Btrap"}, {4, "\u0421hampion"}})
    {
        EnterAs(player);
        EXPECT_EQ(profile["NickName"].Text(), name);
        EXPECT_EQ(Do(DataKey::SkipNickName), "NickRejected") << "the record can still be written";
    }
    client = NewClient();
    client.Enter();
    for (const char* name : {"champion", "Sandtrap"})
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", name}}), "INTERNAL_INVALID_NICKNAME") << name;
}

/// They carried 800, 60 and 200 lead shells.
TEST_F(ServerUpgradeTest, CarsGetTheirPresentLoadOfShells)
{
    EnterAs(1);
    EXPECT_EQ(profile["Silver"].Int(), 85000);
    const server::GameContent content("content");
    for (const auto& [id, model] : content.Goods.Vehicles())
        for (const Json& item : profile["Tavro"][std::to_string(id)]["consumables"].Items())
            if (item["id"].Int() == server::Item::SilverShells)
                EXPECT_EQ(item["count"].Int(), model.MaxSilverShells) << "vehicle " << id;
}

TEST_F(ServerUpgradeTest, ANewDayComesThoughTheOldServersClockWasAhead)
{
    server::Database(options.Database)
        .Run("UPDATE records SET record = json_set(record, '$.NextDayServerTime', ?)", now + 4000 * 86400);
    EnterAs(1);
    EXPECT_EQ(profile["NextDayServerTime"].Whole(), calendar.EndOfDay(now));
}

/// It was issued before the server stored at which address.
TEST_F(ServerUpgradeTest, ALoginCanBeProven)
{
    const std::string login = engine::Sha512("device 2");
    const Json answer =
        NewClient().Ask("/options/version", {{"logins", LoginProof::NameOf(login, "")}, {"random", "dice"}});
    EXPECT_EQ(answer["proof"].Text(), LoginProof::Of(login, "dice", answer["address"].Text()));
}

TEST_F(ServerUpgradeTest, ARunningGameGoesOn)
{
    client = NewClient();
    client.Token = "session of 2";
    EXPECT_EQ(client.Profile()["NickName"].Text(), "Champion ");
}

TEST_F(ServerUpgradeTest, AnInvitationStaysOpen)
{
    EnterAs(3);
    const std::vector<Json>& notices = profile["ClanNotification"].Items();
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_EQ(notices[0]["id"].Text(), "1798416000-prize");
    EXPECT_FALSE(notices[1]["IsShowHoldOverButton"].Bool(true));
    EXPECT_EQ(notices[1]["ClanInfo"]["id"].Int(), 1);
    EXPECT_EQ(profile["Notifications"].Count(), 0u);
    EXPECT_EQ(Do(DataKey::ClanActionNotification, {{"id", notices[1]["id"].Text()}, {"action", "AcceptClan"}}), "");
    EXPECT_EQ(profile["ClanInfo"]["id"].Int(), 1);
}

TEST_F(ServerUpgradeTest, AClanKeepsItsUpkeepFeesAndGifts)
{
    EnterAs(1);
    EXPECT_EQ(Do(DataKey::ClanAtionCommonFee, {{"fee", "0"}}), "ClanInfo");
    const Json& clan = profile["ClanInfo"];
    EXPECT_TRUE(clan["maintenancePremium"].Bool());
    EXPECT_EQ(clan["premiumEnds"], clan["maintenanceEnds"]);
    EXPECT_EQ(clan["members"].Items().at(0)["fee"].Int(), 0);
    EXPECT_EQ(clan["members"].Items().at(1)["fee"].Int(), 20);
    std::string gifts;
    for (const Json& gift : clan["contributionsLast"].Items())
        gifts += gift["nickName"].Text() + " " + gift["price"]["value"].Write() + "|";
    EXPECT_EQ(gifts, "Champion  3|Champion 10000|Champion 300|") << "the latest first, each day's as one";
}
