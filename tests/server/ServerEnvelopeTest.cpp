/*
 * Checks what the server does around a request whatever its subject: signatures, refusals, logins
 * and sessions, what reaches the log, the signing key and the files it hands out. The fixture
 * starts a server before each test body, and clients from NewClient() talk to it. A test that
 * changes options or rules calls Start() again for the server to take them up. The clock is the
 * shared number of seconds in now, which tests move forward instead of waiting.
 */
#include "engine/base/Files.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Text.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/LoginProof.h"
#include "tests/server/ServerTest.h"

using namespace engine;
namespace LoginProof = Http::LoginProof;

namespace
{

class ServerEnvelopeTest : public ServerTest
{
protected:
    ServerEnvelopeTest() { Start(); }
};

// The code of a refusal, or 0 if the answer is none. Only status 0 counts as a refusal; a missing
// status is read as -1, so that it isn't mistaken for one.
int ErrorOf(const Json& answer) { return answer["status"].Int(-1) == 0 ? answer["error"].Int() : 0; }

}

TEST_F(ServerEnvelopeTest, OnlyTheRightSignatureIsLetIn)
{
    TestClient client = NewClient();
    std::string body = "device=&version=1.0";
    std::string right = client.Sign(body);
    std::string upperCase = right;
    std::ranges::transform(upperCase, upperCase.begin(), toupper);

    EXPECT_EQ(client.Post("/options/load", body, right).Status, 200);
    // No signature at all, that of a body with one more character, the right one in capitals and
    // the right one with a character too many: the comparison has to be exact in content, case and
    // length.
    for (const std::string& wrong : {std::string(), client.Sign(body + "&"), upperCase, right + "0"})
    {
        TestClient::Reply reply = client.Post("/options/load", body, wrong);
        EXPECT_EQ(reply.Status, 403) << wrong;
        // A wrong signature gets an empty page, unlike the refusals of the next test, which are
        // JSON with a status and an error code.
        EXPECT_EQ(reply.Body, "");
    }
}

TEST_F(ServerEnvelopeTest, RefusalsAreSignedAnswers)
{
    TestClient client = NewClient();
    // The client hasn't entered yet, so it has no session to name.
    EXPECT_EQ(ErrorOf(client.Ask("/player/save")), int(Http::Error::PLAYER_UNKNOWN_TOKEN));
    client.Enter();
    EXPECT_EQ(ErrorOf(client.Ask("/data/NoSuchThing")), int(Http::Error::INTERNAL_INVALID_PARAMETERS));
    // The data are valid JSON but a list, where a save has to be an object.
    EXPECT_EQ(ErrorOf(client.Ask("/player/save", {{"data", "[]"}, {"lastTimestamp", "0"}})),
        int(Http::Error::INTERNAL_INVALID_PARAMETERS));
    // The refusals before this one haven't cost the client its session.
    EXPECT_EQ(client.Ask("/player/log", {{"location", "Test"}, {"action", "Report"}})["status"].Int(), 1);
}

TEST_F(ServerEnvelopeTest, CommonFieldsWinOverFieldsOfTheSameName)
{
    TestClient client = NewClient();
    client.Enter();
    // If the extra "x" replaced the client's own token, the answer would be an unknown token and
    // not status 1.
    EXPECT_EQ(client.Ask("/player/save", {{"token", "x"}, {"data", "{}"}, {"lastTimestamp", "0"}})["status"].Int(), 1);
}

TEST_F(ServerEnvelopeTest, ADeviceFindsItsPlayerAgain)
{
    TestClient client = NewClient();
    std::string name = client.Enter()["NickName"].Text();
    EXPECT_FALSE(name.empty());

    TestClient laterRun = NewClient();
    // The device id is all that the second client shares with the first, so it alone must lead to
    // the player.
    laterRun.Device = client.Device;
    EXPECT_EQ(laterRun.Enter()["NickName"].Text(), name);
    EXPECT_EQ(laterRun.Device, client.Device);

    // One that this database doesn't know may come from a newer copy of it, which will know it again.
    for (const auto& [device, isKept] :
        {std::pair("0a1b2c3d-0000-4444-8888-0123456789ab", true), std::pair("0a1b2c3d", false)})
    {
        TestClient guest = NewClient();
        guest.Device = device;
        const std::string guestName = guest.Enter()["NickName"].Text();
        EXPECT_NE(guestName, name);
        // An id in the full form is kept though it is unknown, while the short one is replaced by
        // an id from the server. Either way the second Enter() must find the same guest.
        EXPECT_EQ(guest.Device == device, isKept) << device;
        EXPECT_EQ(guest.Enter()["NickName"].Text(), guestName);
    }
}

TEST_F(ServerEnvelopeTest, OfAGuestsLoginsTheOneWithTheMostExperienceIsProvenForThisAddress)
{
    const std::string address = options.PublicUrl = "https://games.example.org";
    // The first login belongs to no player here. The loop adds three more, so that logins[1], [2]
    // and [3] have 10, 500 and 20 experience.
    std::vector<std::string> logins{Sha512("of another server")}, names, givenByAnotherHost;
    for (int experience : {10, 500, 20})
    {
        // New players start with the experience in the rules, so each round changes the rules,
        // restarts the server and creates one player.
        EditTable("rules", [&](Json& rules) { rules.At("newPlayer").At("record").Set("Experience", experience); });
        Start();
        TestClient client = NewClient();
        client.Enter();
        logins.push_back(Sha512(client.Device));
    }
    for (const std::string& login : logins)
    {
        // A name depends on the login and on the address for which it is made, so the same login
        // has different names for different hosts.
        names.push_back(LoginProof::NameOf(login, address));
        givenByAnotherHost.push_back(LoginProof::NameOf(login, "https://other.example.org"));
    }
    TestClient guest = NewClient();
    auto proof = [&](const std::vector<std::string>& asked) {
        return guest.Ask("/options/version", {{"logins", Join(asked, ",")}, {"random", "dice"}})["proof"].Text();
    };
    // All four names are asked about at once. The unknown one is passed over, and of the other
    // three the player with 500 experience wins.
    EXPECT_EQ(proof(names), LoginProof::Of(logins[2], "dice", address));
    EXPECT_EQ(proof({names[0]}), "");
    // These are names of the same logins, made for another host. They must not get a proof here,
    // though the players exist.
    EXPECT_EQ(proof(givenByAnotherHost), "");
}

TEST_F(ServerEnvelopeTest, ThePublicAddressMayEndWithASlash)
{
    options.PublicUrl = "https://games.example.org/";
    Start();
    // Paths begin with a slash of their own, so one left at the end of the address would be
    // doubled.
    EXPECT_EQ(gameServer->PublicUrl(), "https://games.example.org");
}

TEST_F(ServerEnvelopeTest, SessionsOutliveTheServerButNotAWeekWithoutUse)
{
    TestClient client = NewClient();
    client.Enter();

    // The token is used on day 6, after a restart, and again on day 12. The second use works only
    // because the first began a new week. The 8 days that follow are too long.
    now += 6 * 86400;
    Start();
    TestClient restarted = NewClient();
    // Only the token is carried over, so the restarted server must know the session from what it
    // has stored.
    restarted.Token = client.Token;
    EXPECT_TRUE(restarted.Profile().IsObject());
    now += 6 * 86400;
    EXPECT_TRUE(restarted.Profile().IsObject());
    now += 8 * 86400;
    EXPECT_FALSE(restarted.Profile().IsObject());
}

TEST_F(ServerEnvelopeTest, AccountsOfSocialNetworksLeadToTheirPlayer)
{
    TestClient phone = NewClient();
    phone.Common = {{"vkontakte", "77"}};
    std::string name = phone.Enter()["NickName"].Text();

    TestClient tablet = NewClient();
    // The tablet enters without the account first and so gets a player of its own. Only afterwards
    // is the account added to its requests.
    EXPECT_NE(tablet.Enter()["NickName"].Text(), name);
    tablet.Common = {{"vkontakte", "77"}};
    // What the client uploads still belongs to the other player.
    Json answer = tablet.Ask("/player/save", {{"data", R"({"LaunchesCount": 50})"}, {"lastTimestamp", "1800000000"}});
    // The answer brings the profile of the phone's player, and the 50 launches that the tablet
    // uploaded are not written into it.
    EXPECT_EQ(answer["profile"]["data"]["NickName"].Text(), name);
    EXPECT_EQ(answer["profile"]["data"]["LaunchesCount"].Int(), 0);

    // With the option off, the same account number leads nowhere and the client gets a new player.
    options.SocialIds = false;
    Start();
    TestClient other = NewClient();
    other.Common = {{"vkontakte", "77"}};
    EXPECT_NE(other.Enter()["NickName"].Text(), name);
}

TEST_F(ServerEnvelopeTest, NoSecretReachesTheLogOrTheDatabase)
{
    TestClient client = NewClient();
    client.Common = {{"password", "hunter-two"}, {"mailruGCOTP", "one-time"}, {"receipt", "paid-for"}};
    client.Enter();
    // The receipt is sent under two spellings, as a common field and as a field of the report, and
    // neither may be written down.
    client.Ask("/player/log",
        {{"location", "Test"}, {"action", "Report"}, {"Message", "kept words"}, {"Receipt", "paid-for"}});
    client.Ask("/data/NoSuchThing");
    // Once stopped, the server adds nothing more to what is read next.
    gameServer->Stop();

    // The database is searched as raw bytes, so a secret would be found in whatever table it had
    // ended up.
    std::string written = Log() + engine::ReadFile(options.Database).value();
    // Shows that the report did arrive. Without this, an empty log would pass the checks below.
    EXPECT_NE(written.find("kept words"), std::string::npos);
    std::string key = Json::Parse(engine::ReadFile(options.Settings).value()).value()["signingKey"].Text();
    for (const std::string& secret :
        {client.Device, client.Token, key, std::string("hunter-two"), std::string("one-time"), std::string("paid-for")})
        EXPECT_EQ(written.find(secret), std::string::npos) << secret;
}

TEST_F(ServerEnvelopeTest, TheSigningKeyIsMadeOnceForTheOwnerAlone)
{
    EXPECT_EQ(std::filesystem::status(options.Settings).permissions(),
        std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    TestClient before = NewClient();
    Start();
    // The older client still signs with the key from before the restart. Equal signatures mean
    // that the restart has read the key and not made another.
    EXPECT_EQ(NewClient().Sign(""), before.Sign(""));
    EXPECT_NE(before.Sign(""), TestClient("", "").Sign(""));
}

TEST_F(ServerEnvelopeTest, BundlesAreServedFromTheirFolderOnly)
{
    std::filesystem::create_directories(options.Bundles / "units");
    std::ofstream(options.Bundles / "units/02") << "a packed car";

    TestClient client = NewClient();
    // The query after the file's name plays no part in finding the file.
    EXPECT_EQ(client.Get("/assets/dustline/1.0/Linux/units/02?=1F").Body, "a packed car");
    // A missing file, a folder, two ways up out of the folder, one of them percent-encoded, and an
    // absolute path all look the same from outside: 404.
    for (const char* path : {"units/99", "units", "../settings.json", "%2e%2e/settings.json", "/etc/hostname"})
        EXPECT_EQ(client.Get(std::string("/assets/dustline/1.0/Linux/") + path).Status, 404) << path;
}

TEST_F(ServerEnvelopeTest, AServerWithoutBundlesHandsOutNoFileAtAll)
{
    options.Bundles.clear();
    Start();
    EXPECT_NE(Log().find("Without --bundles"), std::string::npos);
    // An empty folder name joined with this path would give a file that exists. It has to be
    // there, or the 404 below would prove nothing.
    ASSERT_TRUE(std::filesystem::exists("content/project.json"));   // below the working directory
    EXPECT_EQ(NewClient().Get("/assets/dustline/1.0/Linux/content/project.json").Status, 404);
}
