/*
 * Plays several clients against one server to test accounts, friends, rewards of social networks,
 * pictures and the chat. The fixture enters the first player, and NewPlayer() adds others, who get
 * the next ids and the names Player2, Player3 and so on. The inherited client and profile belong
 * to whoever acts at the moment, and Switch() replaces both. Tests that keep their own TestClient
 * beside it rely on the copies having separate sessions. Time passes only where a test adds to
 * now.
 */
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;

namespace
{

// Ids in the tests, like "2" or "99", depend on the order in which players enter, so an additional
// NewPlayer() shifts those after it.
class ServerSocialTest : public ServerPlayerTest
{
protected:
    ServerSocialTest() { Enter(); }

    /// The next requests are another player's.
    void Switch(const TestClient& other)
    {
        client = other;
        // Fetched anew, or the checks that follow would still read the previous player's profile.
        profile = client.Profile();
    }

    TestClient NewPlayer() const
    {
        TestClient other = NewClient();
        other.Enter();
        return other;
    }
};

TestClient::Fields Account(const std::string& email, const std::string& password)
{
    return {{"email", email}, {"password", password}};
}

}

TEST_F(ServerSocialTest, ANewPasswordShutsOutWhoKnewTheOldOne)
{
    Do(DataKey::Register, Account("bob@example.org", "secret"));
    // Besides the first device, two others sign in to the account while the old password is valid.
    // They start as players of their own.
    TestClient first = client, second = NewPlayer(), thief = NewPlayer();
    for (TestClient* device : {&second, &thief})
        device->Ask("/data/Login", Account("bob@example.org", "secret"));
    // From here second is left behind with the session from before the change, while client, its
    // copy, sets the new password.
    Switch(second);
    EXPECT_EQ(Do(DataKey::Register, Account("bob@example.org", "changed")), "Email EmailConfirmed");
    EXPECT_EQ(thief.Ask("/data/GetScore")["error"].Int(), 4001);
    EXPECT_EQ(second.Ask("/data/GetScore")["status"].Int(), 1) << "it could be the client's own, sent a moment ago";
    // Ten seconds are enough for the old session to be refused on the device that changed the
    // password as well.
    now += 10;
    EXPECT_EQ(second.Ask("/data/GetScore")["error"].Int(), 4001);
    EXPECT_EQ(Do(DataKey::GetScore), "") << "the client that asked goes on";

    EXPECT_EQ(first.Enter()["NickName"].Text(), "Player1") << "the account began on it";
    EXPECT_EQ(client.Enter()["NickName"].Text(), "Player1") << "the password was set on it";
    // The thief's device isn't shut out of the game, but it gets another player than the
    // account's.
    EXPECT_NE(thief.Enter()["NickName"].Text(), "Player1");
}

TEST_F(ServerSocialTest, AStolenSessionCanNotTakeTheAccountOver)
{
    const auto registers = [](TestClient& player) {
        return player.Ask("/data/Register", Account("bob@example.org", "secret"))["status"].Int() == 1;
    };
    TestClient thief = NewPlayer();
    // Has the player's session but still its own device, and that isn't enough to register.
    thief.Token = client.Token;
    EXPECT_FALSE(registers(thief));
    thief.Common = {{"vkontakte", "66"}};
    EXPECT_FALSE(registers(thief)) << "his own social account isn't linked to the player";

    client.Common = {{"vkontakte", "33"}};
    // This request brings the social account 33 together with the player's session. That links
    // them, so another device with the same social account gets Player1 below.
    client.Profile();
    TestClient atFriends = NewPlayer();
    atFriends.Common = client.Common;
    EXPECT_EQ(atFriends.Profile()["NickName"].Text(), "Player1");
    EXPECT_TRUE(registers(atFriends)) << "the device is another player's, but the social account is his";
}

TEST_F(ServerSocialTest, AnAccountCanBeEnteredFromAnotherDevice)
{
    // The rows run in order for one player. The first four are refused, and the last two both
    // succeed, so the password ends up as "changed" and "secret" is no longer valid.
    const struct
    {
        const char *email, *password, *result;
    } registrations[]{
        {"bob", "secret", "INTERNAL_INVALID_EMAIL"},
        {"bob@", "secret", "INTERNAL_INVALID_EMAIL"},
        {"b ob@example.org", "secret", "INTERNAL_INVALID_EMAIL"},
        {"bob@example.org", "123", "INTERNAL_INVALID_PASSWORD"},
        {"Bob@example.org", "secret", "Email EmailConfirmed"},
        {"bob@example.org", "changed", "Email EmailConfirmed"},
    };
    for (const auto& [email, password, result] : registrations)
        EXPECT_EQ(Do(DataKey::Register, Account(email, password)), result) << email;

    TestClient other = NewPlayer();
    // Kept for comparison, because signing in gives the client another device id.
    std::string device = other.Device;
    Switch(other);
    // The address belongs to Player1 already, whatever password comes with it.
    EXPECT_EQ(Do(DataKey::Register, Account("bob@example.org", "mine now")), "INTERNAL_EMAIL_ALREADY_EXIST");
    EXPECT_EQ(Do(DataKey::Login, Account("jim@example.org", "changed")), "INTERNAL_PLAYER_NOT_REGISTERED");
    EXPECT_EQ(Do(DataKey::Login, Account("bob@example.org", "secret")), "INTERNAL_INVALID_PASSWORD");
    // The three refusals have left the second player where he was.
    EXPECT_EQ(profile["NickName"].Text(), "Player2");
    EXPECT_EQ(Do(DataKey::Login, Account("bob@example.org", "changed")), "");
    EXPECT_EQ(profile["NickName"].Text(), "Player1");
    EXPECT_NE(client.Device, device);
    EXPECT_EQ(client.Enter()["NickName"].Text(), "Player1") << "also after a restart";
    // Nobody has registered this address, yet no error tells so, unlike at the login above.
    EXPECT_EQ(Do(DataKey::RecoverPassForEmail, {{"email", "jim@example.org"}}), "");

    // Neither the passwords nor the addresses that were sent may turn up in the log, including
    // those of refused requests.
    std::string log = Log();
    for (const char* secret : {"secret", "changed", "mine now", "example.org"})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

TEST_F(ServerSocialTest, WhoSignsInToHisAccountStaysThereAlsoInALauncher)
{
    EXPECT_EQ(Do(DataKey::Register, Account("bob@example.org", "secret")), "Email EmailConfirmed");
    TestClient inLauncher = NewClient();
    // The Steam id alone leads to a player of its own, Player2. After the login the same client,
    // with the same Steam id, has to enter as Player1, so the login outweighs it.
    inLauncher.Common = {{"steamId", "7001"}};
    inLauncher.Enter();
    Switch(inLauncher);
    EXPECT_EQ(profile["NickName"].Text(), "Player2");
    Do(DataKey::Login, Account("bob@example.org", "secret"));
    EXPECT_EQ(profile["NickName"].Text(), "Player1");
    EXPECT_EQ(client.Enter()["NickName"].Text(), "Player1");
}

TEST_F(ServerSocialTest, FriendshipIsOneSided)
{
    TestClient first = client, second = NewPlayer(), third = NewPlayer();
    EXPECT_EQ(Do(DataKey::AddFriend, {{"playerId", "2"}}), "");
    // The player can't befriend himself, and 99 doesn't exist.
    EXPECT_EQ(Do(DataKey::AddFriend, {{"playerId", "1"}}), BadRequest);
    EXPECT_EQ(Do(DataKey::AddFriend, {{"playerId", "99"}}), BadRequest);
    // Makes the third player known under a social id, so that he can be found as a friend from
    // that network without AddFriend.
    third.Common = {{"vkontakte", "33"}};
    third.Profile();

    // Joins the nicknames in the order of the answer, each followed by a space, so an empty string
    // means no friends.
    auto friendsOf = [](TestClient& player, TestClient::Fields fields = {}) {
        std::string names;
        Json answer = player.Ask("/statistics/friends", std::move(fields));
        for (const Json& row : answer["stats"].Items())
            names += row["nickName"].Text() + " ";
        return names;
    };
    EXPECT_EQ(friendsOf(first), "Player2 ");
    EXPECT_EQ(friendsOf(second), "");
    // 33 is the third player's id, and 44, which nobody has, is left out without an error. With
    // "email" as the network the same list finds nobody.
    EXPECT_EQ(friendsOf(first, {{"friends", R"(["33", "44"])"}, {"social", "vkontakte"}}), "Player2 Player3 ");
    EXPECT_EQ(friendsOf(first, {{"friends", R"(["33"])"}, {"social", "email"}}), "Player2 ");
    Do(DataKey::RemoveFriend, {{"playerId", "2"}});
    EXPECT_EQ(friendsOf(first), "");
}

TEST_F(ServerSocialTest, NetworksPayOnce)
{
    auto report = [&](const char* action) {
        Json answer = client.Ask("/player/socialActivity", {{"action", action}});
        profile = client.Profile();
        return answer["error"].Int();
    };
    // Repeating a report isn't an error, but it is stored once and paid once: the list below has
    // two entries after four valid reports, and a second payment would show in the gold.
    EXPECT_EQ(report("joined"), 0);
    EXPECT_EQ(report("joined"), 0);
    EXPECT_EQ(report("hacked"), 1000);
    EXPECT_EQ(report("getSocialReward"), 0);
    EXPECT_EQ(report("getSocialReward"), 0);
    EXPECT_EQ(profile["SocialActivity"].Write(), R"(["joined","getSocialReward"])");
    EXPECT_EQ(profile["Gold"].Int(), 150);
}

TEST_F(ServerSocialTest, PostedPicturesCanBeSeen)
{
    // The beginning of a PNG file is all that is looked at.
    const std::string picture = "\x89PNG\r\n\x1a\n";
    // The Base64 form of the eight bytes above.
    Json answer = client.Ask("/upload/screenshot", {{"image", "iVBORw0KGgo="}});
    std::string address = answer["url"].Text();
    // Has to end the test on failure, as the address is cut by the length of this prefix below.
    ASSERT_TRUE(address.starts_with(gameServer->Url()));
    TestClient::Reply reply = client.Get(address.substr(gameServer->Url().size()));
    EXPECT_EQ(reply.Type, "image/png");
    EXPECT_EQ(reply.Body, picture);

    for (const char* wrong : {"", "====", "PGh0bWw+", "iVBOR"})
        EXPECT_EQ(client.Ask("/upload/screenshot", {{"image", wrong}})["error"].Int(), 1000) << wrong;
    // One picture was accepted, so the refused ones must not have become a second.
    EXPECT_EQ(client.Get("/pictures/2").Status, 404);
}

TEST_F(ServerSocialTest, ModeratorsKeepPlayersOutOfTheChat)
{
    TestClient moderator = NewPlayer();
    // Written straight into the database file while the server runs. The id 2 is that of the
    // player entered just before.
    server::Database(options.Database).Run("UPDATE players SET moderator = 1 WHERE id = 2");
    // Gives 1 for a player who may write and 0 for one who is banned.
    auto say = [&](TestClient& player) {
        return player.Ask("/data/SendBattleChatMessage", {{"team", "0"}, {"message", "hello"}})["messages"].Count();
    };
    EXPECT_EQ(say(client), 1u);
    // The first player is no moderator, so his request is refused.
    EXPECT_EQ(client.Ask("/data/ChatBan", {{"playerId", "2"}})["error"].Int(), 1000);
    EXPECT_EQ(moderator.Ask("/data/ChatBan", {{"playerId", "1"}})["status"].Int(), 1);
    EXPECT_EQ(say(client), 0u);
    EXPECT_EQ(say(moderator), 1u);
    // The ban is over after an hour without anybody lifting it.
    now += 3600;
    EXPECT_EQ(say(client), 1u);
}
