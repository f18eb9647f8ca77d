/*
 * Runs a real server against clients that forge, flood, stall or guess, and checks their answers,
 * the stored rows and the log. Tests set their options before Start or Enter, then use game
 * clients, or bare sockets where a proper client would not do. They move "now" forward to let
 * minutes or weeks pass at once. TearDown enters as a new player after each test, so a server that
 * survived but no longer serves others fails too.
 */
#include "engine/base/text/Digest.h"
#include "engine/base/text/Text.h"
#include "engine/base/text/Url.h"
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/WaitFor.h"
#include "tests/server/RawConnection.h"
#include "tests/server/ServerPlayerTest.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <regex>

using engine::Json;
using KV::DataKey;

namespace
{

/// What strangers may try. Each ends with an honest player who is still served.
class ServerAbuseTest : public ServerPlayerTest
{
protected:
    ServerAbuseTest() { options.ReadyPlayers = true; }
    void TearDown() override
    {
        TestClient honest = NewClient();
        honest.Connect("http://127.0.0.1:" + std::to_string(Port()));   // the machine may have no IPv6
        EXPECT_TRUE(honest.Enter().IsObject());
    }

    int Port() const { return RawConnection::PortOf(gameServer->Url()); }
    RawConnection Connect() const { return RawConnection(Port()); }
    int64_t Count(const char* sql) const { return server::Database(options.Database).Number(sql); }

    /// The result of a battle that lasts so long and reports these events.
    Json Fight(TestClient& player, int seconds, const std::string& events)
    {
        // The length of the battle comes from moving the clock between its start and its end, so
        // no real time is spent.
        const int battle = player.StartBattle();
        now += seconds;
        return player.EndBattle(battle, R"({"events":[)" + events + "]}")["result"];
    }
};

const std::string OneKill = R"({"type":7,"parameterId":6,"unitId":1})";

/// An address of this machine that counts as another machine's. Empty without a network.
std::string OwnAddress()
{
    ifaddrs* first = nullptr;
    getifaddrs(&first);
    std::string address;
    // The last match wins if there are several. An interface may have no address at all, so the
    // pointer is checked before its family is read.
    for (const ifaddrs* one = first; one; one = one->ifa_next)
        if (one->ifa_addr && one->ifa_addr->sa_family == AF_INET && !(one->ifa_flags & IFF_LOOPBACK))
            address = inet_ntoa(reinterpret_cast<const sockaddr_in*>(one->ifa_addr)->sin_addr);
    freeifaddrs(first);
    return address;
}

// The separator goes only between the copies: "a" three times with "," gives "a,a,a", which fits
// into a JSON list.
std::string Repeated(const std::string& text, int count, const std::string& separator = "")
{
    return engine::Join(std::vector(count, text), separator);
}

}

TEST_F(ServerAbuseTest, ANameHasLettersThatTheGameCanShow)
{
    Enter();
    // The last name is no valid UTF-8: its first four bytes would encode 0x110000, one more than
    // the highest code point.
    for (const char* name : {"狐狸狐狸", "Лис 🦊", "\xF4\x90\x80\x80...."})
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", name}}), "INTERNAL_UNKNOWN_LETTERS") << name;
}

TEST_F(ServerAbuseTest, NamesThatLookTheSameAreTheSame)
{
    Enter();
    Do(DataKey::ChangeNickName, {{"nick", " Red Fox "}});
    EXPECT_EQ(profile["NickName"].Text(), "Red Fox") << "blanks at the ends are no part of a name";
    // The page tells of a failure only in its text, so success is the absence of that phrase. The
    // name is escaped because many of those below hold bytes that a form can't carry as they are.
    auto foundsClan = [&](const std::string& name) {
        const std::string form = "slogan=&image=clan_1&name=" + engine::EscapeUrl(name);
        return client.SendForm("/public/clan", form).find("Not possible") == std::string::npos;
    };
    EXPECT_TRUE(foundsClan("Red Fox"));

    client = NewClient();
    client.Enter();
    // The first names are copies of "Red Fox" by case, blanks, invisible characters, Cyrillic or
    // full-width letters, a zero for an O, added marks and reversed writing direction. The rest
    // hold line breaks or piled-up marks, or consist of blanks only. Players and clans must refuse
    // the same list.
    for (const char* name :
        {"red fox", "Red Fox ", "Red  Fox", "Red Fox\u200B", "Re\u00ADd Fox", "Red\u00A0Fox", "R\u0435d F\u043Ex",
            "\uFF32\uFF45\uFF44 \uFF26\uFF4F\uFF58", "RED F0X", "R\u0117d Fox", "Red Fo\u0323x", "\u202Exof der",
            "Blue\nFox", "Blue\u0085Fox", "Blue\u0301\u0301\u0301 Fox", "      ", "\u3164\u3164\u3164\u3164"})
    {
        EXPECT_TRUE(Do(DataKey::ChangeNickName, {{"nick", name}}).starts_with("INTERNAL")) << name;
        EXPECT_FALSE(foundsClan(name)) << name;
    }
    // These must stay possible: a dot in place of the blank makes another name, and two marks on a
    // letter are fine where three were refused above.
    for (const char* name : {"Red.Fox", "Ёж и Ко", "O’Neill №1", "Vie\u0302\u0323t"})
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", name}}).find("INTERNAL"), std::string::npos) << name;

    // Case and look-alikes together, and letters that are alike in capitals only
    for (const auto& [first, copy] :
        {std::pair("Ivan", "lVAN"), {"Вова", "BOBA"}, {"Nick", "\u039Dick"}, {"Гоша", "гоша"}})
    {
        client = NewClient();
        client.Enter();
        // Do returns the names of the changed profile entries, or the error. The first name has to
        // be accepted here, or the refusal of its copy would prove nothing.
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", first}}), "Gold NickEntered NickName") << first;
        client = NewClient();
        client.Enter();
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", copy}}), "INTERNAL_INVALID_NICKNAME") << copy;
    }
}

TEST_F(ServerAbuseTest, WhoseNameItIsMayKeepIt)
{
    Enter();
    TestClient namesake = NewClient();
    namesake.Enter();
    Do(DataKey::ChangeNickName, {{"nick", "Ivan"}});
    // Both the table and the player's record get the old name, so that they agree. The line break
    // and the number in the key keep it different from the key that "Ivan" already holds.
    server::Database(options.Database)   // from before such names were refused
        .RunScript("UPDATE players SET name = 'lvan', name_key = 'lvan' || char(10) || 2 WHERE id = 2;"
                   "UPDATE records SET record = json_set(record, '$.NickName', 'lvan') WHERE player = 2");
    const auto take = [&](const char* name) { return namesake.Ask("/data/ChangeNickName", {{"nick", name}}); };
    const Json answer = take("lvan");
    EXPECT_EQ(answer["profileChanges"].Count(), 2u) << answer.Write() << ": his name, and no price";
    // Keeping his own look-alike name doesn't let him take the other player's exact one.
    EXPECT_EQ(take("Ivan")["error"].Int(), 1001);
}

TEST_F(ServerAbuseTest, TheWeekEndsOnceWhateverFailsInIt)
{
    Enter();
    TestClient second = NewClient();
    const int64_t gold = second.Enter()["Gold"].Whole();
    // Two kills against one put player 1 ahead of the second player in the week's ratings.
    Fight(client, 60, OneKill + "," + OneKill);
    Fight(second, 60, OneKill);
    // This text is no JSON, so the winner's record can't be read when the prizes are due.
    server::Database(options.Database).Run("UPDATE records SET record = 'broken' WHERE player = 1");

    now = calendar.EndOfWeek(now);
    // The first request after the end of the week closes it, even one that fails itself. The
    // default of -1 tells a missing status from a real 0.
    EXPECT_EQ(second.Ask("/data/NoSuchThing")["status"].Int(-1), 0);
    EXPECT_EQ(Count("SELECT week FROM this_week"), now + server::Week) << "a refused request doesn't take it back";
    EXPECT_EQ(second.Profile()["Gold"].Whole(), gold + 20) << "the second prize is paid though the first one can't be";
    EXPECT_NE(Log().find("leaves out player 1"), std::string::npos);
    EXPECT_EQ(second.Ask("/data/GetScore")["status"].Int(), 1) << "the ratings read nobody's record";
}

TEST_F(ServerAbuseTest, BehindAProxyTheLimitsHoldForEachAddress)
{
    constexpr int newPlayersInAnHour = 30;
    options.Address = "::";   // IPv4 guests get addresses of IPv6 there
    options.ProxyHeader = "X-Forwarded-For";
    Start();
    const std::string port = ":" + std::to_string(Port());
    // Counts how many of the new players are let in. Each attempt is a new client, so only the
    // address links them.
    const auto letIn = [&](const std::string& forwardedFor, int count, const std::string& host = "127.0.0.1") {
        int players = 0;
        for (int i = 0; i < count; ++i)
        {
            TestClient player = NewClient();
            player.Connect("http://" + host + port);
            player.ForwardedFor = forwardedFor;
            players += player.Enter().IsObject();
        }
        return players;
    };
    EXPECT_EQ(letIn("192.0.2.7", newPlayersInAnHour + 1), newPlayersInAnHour);
    // The last address in the header counts, and that one has used up its 30 players just before.
    EXPECT_EQ(letIn("198.51.100.1, 192.0.2.7", 1), 0) << "the client himself has written the first one";
    EXPECT_EQ(letIn("192.0.2.8", 1), 1);
    EXPECT_EQ(letIn("2001:db8::1", newPlayersInAnHour), newPlayersInAnHour);
    // Both addresses share their first 64 bits, so they count as one guest.
    EXPECT_EQ(letIn("2001:db8::beef:1", 1), 0) << "one household has many such addresses";
    // A header that holds no address must not lift the limit either.
    EXPECT_EQ(letIn("somebody", newPlayersInAnHour + 1), newPlayersInAnHour);
    if (const std::string direct = OwnAddress(); !direct.empty())
    {
        // This connection doesn't come from the loopback address, so its header is ignored. A new
        // header value in the next check therefore brings no new allowance.
        EXPECT_EQ(letIn("198.51.100.2", newPlayersInAnHour + 1, direct), newPlayersInAnHour);
        EXPECT_EQ(letIn("198.51.100.3", 1, direct), 0) << "who doesn't come through the proxy is who he is";
    }
}

TEST_F(ServerAbuseTest, AFloodWritesOneLineASecond)
{
    constexpr int allowed = 200, requests = 1000;
    options.ProxyHeader = "X-Forwarded-For";
    Start();
    TestClient stranger = NewClient();
    stranger.ForwardedFor = "192.0.2.7";
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < requests; ++i)
        stranger.Get("/eula");
    int lines = 0, leftOut = 0;
    // A log line stands for one request plus the number in its brackets: a line with "(99 more"
    // accounts for 100. The sum must reach 800, the 1000 requests less the 200 allowed ones.
    const auto count = [&] {
        const std::string log = Log();
        const std::regex line("192.0.2.7 [^(\n]*(?:\\((\\d+) more)?");
        lines = leftOut = 0;
        for (std::sregex_iterator found(log.begin(), log.end(), line), end; found != end; ++found, ++lines)
            leftOut += (*found)[1].matched ? std::stoi((*found)[1]) : 0;
        return lines + leftOut == requests - allowed;
    };
    // Waits, because the count of those left out may reach the log only after the last request.
    EXPECT_TRUE(WaitFor(count, [] {})) << lines << " lines, and " << leftOut << " left out";
    // The division drops the fraction, and 2 is added for the seconds cut at both ends: after 3.7
    // seconds, up to 5 lines are fine.
    EXPECT_LE(lines, (std::chrono::steady_clock::now() - begin) / std::chrono::seconds(1) + 2);
    EXPECT_EQ(Log().find("/eula"), std::string::npos) << "what a stranger reads";
}

TEST_F(ServerAbuseTest, SilentAndSlowConnectionsGiveWayAndEnd)
{
    options.Limits.Connections = 20;
    options.Limits.Patience = 1;
    Start();
    std::vector<RawConnection> silent;
    // Three times as many as the limit of 20, and none of them sends a byte.
    for (int i = 0; i < 60; ++i)
        silent.push_back(Connect());
    // A proper request is still answered while the silent ones are held open on this side.
    EXPECT_EQ(NewClient().Get("/options/photon").Status, 200);
    // An empty text means that the server has closed the connection. No value would mean that it
    // was still open after 20 seconds.
    for (const RawConnection& connection : silent)
        EXPECT_EQ(connection.Receive(20), "");

    // It is never idle for long, but its request never ends.
    RawConnection slow = Connect();
    slow.Send("POST /player/log HTTP/1.1\r\nHost: x\r\nContent-Length: 1000\r\n\r\n");
    int bytes = 0;
    // One byte goes out about every 0.1 seconds, so 200 bytes would take some 20 seconds. The loop
    // ends early when sending fails or when Receive returns anything, including the empty text of
    // a closed connection.
    while (bytes < 200 && slow.Send("a") && !slow.Receive(0.1))
        ++bytes;
    EXPECT_LT(bytes, 200);
    EXPECT_TRUE(WaitFor([&] { return Log().find("too slow") != std::string::npos; }, [] {}));
}

TEST_F(ServerAbuseTest, WhatIsTooLargeIsNotRead)
{
    Start();
    // 100,000 is 186A0 in hexadecimal, the size that each chunk below declares. Twelve of them
    // make 1.2 million bytes without any total being announced.
    const std::string block(100'000, 'a');
    // The requests with a Content-Length never send their body, so the answer has to come from the
    // header alone.
    const struct
    {
        const char* name;
        std::string request;
        std::string status;   // empty: the connection may be closed without an answer
    } cases[]{
        {"announced", "POST /player/log HTTP/1.1\r\nHost: x\r\nContent-Length: 2000000\r\n\r\n", "413"},
        {"upload", "POST /upload/screenshot HTTP/1.1\r\nHost: x\r\nContent-Length: 9000000\r\n\r\n", "413"},
        {"other method", "PUT /x HTTP/1.1\r\nHost: x\r\nContent-Encoding: gzip\r\nContent-Length: 300000\r\n\r\n",
            "405"},
        {"chunks",
            "POST /x HTTP/1.1\r\nHost: x\r\nTransfer-Encoding: chunked\r\n\r\n" +
                Repeated("186A0\r\n" + block + "\r\n", 12),
            ""},
        {"header lines", "GET /eula HTTP/1.1\r\nHost: x\r\n" + Repeated("A: b\r\n", 20'000), ""},
    };
    for (const auto& [name, request, status] : cases)
    {
        RawConnection connection = Connect();
        // The result is ignored, because the server may close the connection while the rest is
        // still going out.
        connection.Send(request);
        const std::optional<std::string> answer = connection.Receive(10);
        // No value means that the server still waits for more after 10 seconds, which is a failure
        // in each case.
        ASSERT_TRUE(answer) << name;
        EXPECT_TRUE(answer->starts_with("HTTP/1.1 4") || status.empty()) << name << *answer;
        EXPECT_NE(answer->find(status), std::string::npos) << name << *answer;
    }
}

TEST_F(ServerAbuseTest, ATakenPortIsRefused)
{
    Start();
    server::ServerOptions second = options;
    // The port is the one that the first server really listens on, so the two are sure to collide.
    second.Port = Port();
    EXPECT_THROW(server::GameServer(second).Start(), std::runtime_error);
}

TEST_F(ServerAbuseTest, WhatAClientStoresHasALimit)
{
    Enter();
    // Returns the status only: 1 when the data is accepted, 0 when the whole request is refused.
    auto save = [&](const Json& data) {
        return client.Ask("/player/save", {{"data", data.Write()}, {"lastTimestamp", "9000000000"}})["status"].Int();
    };
    Json numbers = Json::List(), counters = Json::Object();
    for (int i = 0; i < 1000; ++i)
    {
        numbers.Add(i);
        counters.Set("c" + std::to_string(i), 1);
    }
    EXPECT_EQ(save(Json::Object({{"CompletedTutorials", numbers}, {"Achievements", counters},
                  {"OverallBattleStatisticsJson", counters.Write()}})),
        1);
    EXPECT_EQ(save(Json::Object({{"Achievements", Json::Object({{"a", std::string(500'000, 'a')}})}})), 0);
    // The data above was accepted but not kept in full: the 1000 tutorial numbers alone would take
    // 3,889 characters, 2,890 digits and 999 commas.
    EXPECT_LT(client.Profile().Write().size(), profile.Write().size() + 1500);

    EXPECT_EQ(
        NewClient().Ask("/player/log", {{"location", "Test"}, {"text", std::string(900'000, 'a')}})["status"].Int(), 1);
    // The long text is accepted as well, but only a short part of it is stored.
    EXPECT_LT(Count("SELECT max(length(pairs)) FROM log"), 2000);
    TestClient::Fields many;
    for (int i = 0; i < 16; ++i)
        many.emplace_back("field" + std::to_string(i), Repeated("ж", 1000));
    EXPECT_EQ(NewClient().Ask("/player/log", many)["status"].Int(), 1);
    // The cast makes length count bytes instead of characters. Each "ж" has two bytes, so the 16
    // fields bring 32,000 bytes of values.
    EXPECT_LT(Count("SELECT max(length(CAST(pairs AS BLOB))) FROM log"), 5000);
    EXPECT_EQ(client.Ask("/player/log", TestClient::Fields(200, {"a", "b"}))["status"].Int(-1), 0);

    // 25 rounds exceed each of the three limits checked below, so old sessions, battles and
    // pictures have to make room.
    for (int i = 0; i < 25; ++i)
    {
        client.Enter();
        Fight(client, 0, "");
        client.Ask("/upload/screenshot", {{"image", engine::ToBase64("\x89PNG\r\n picture")}});
    }
    EXPECT_EQ(Count("SELECT count(*) FROM sessions"), 10);
    EXPECT_EQ(Count("SELECT count(*) FROM battles"), 20);
    EXPECT_EQ(Count("SELECT count(*) FROM pictures"), 5);
}

TEST_F(ServerAbuseTest, SmallPicturesPushNobodysOut)
{
    Enter();
    const TestClient::Fields picture{{"image", engine::ToBase64("\x89PNG\r\n picture")}};
    // Returns the path without the host, which is what Get takes.
    auto post = [&](TestClient& player) {
        const std::string url = player.Ask("/upload/screenshot", picture)["url"].Text();
        return url.substr(url.find("/pictures/"));
    };
    const std::string first = post(client);
    const TestClient::Fields large{{"image", engine::ToBase64("\x89PNG\r\n" + std::string(300'000, '\0'))}};
    client.Ask("/upload/screenshot", large);
    EXPECT_GE(
        server::Database(options.Database).Number("SELECT value FROM marks WHERE name = 'picture_bytes'"), 300'000)
        << "all its bytes count";
    // 41 players with 5 pictures each add 205, and still the first player's picture must be there.
    for (int players = 0; players < 41; ++players)
    {
        TestClient stranger = NewClient();
        stranger.Enter();
        for (int i = 0; i < 5; ++i)
            post(stranger);
    }
    EXPECT_EQ(client.Get(first).Status, 200);

    // Sets the recorded total to 838,860,800 bytes, so that the store seems full without uploading
    // that much. The next picture then has to push out the oldest.
    server::Database(options.Database).Run("UPDATE marks SET value = 800 << 20 WHERE name = 'picture_bytes'");
    const std::string latest = post(client);
    EXPECT_EQ(client.Get(first).Status, 404) << "a full store drops the oldest";
    EXPECT_EQ(client.Get(latest).Status, 200);
}

TEST_F(ServerAbuseTest, PasswordsCanNotBeGuessed)
{
    Enter();
    const auto account = [](const std::string& password) {
        return TestClient::Fields{{"email", "bob@example.org"}, {"password", password}};
    };
    const std::string wrong = "INTERNAL_INVALID_PASSWORD";
    // The length is given because a string made from the literal alone would end at the zero byte.
    EXPECT_EQ(Do(DataKey::Register, account(std::string("se\0cret", 7))), wrong);
    EXPECT_EQ(Do(DataKey::Register, account("secret")), "Email EmailConfirmed");
    // A comparison that stops at the zero byte would take this for the right password.
    EXPECT_EQ(Do(DataKey::Login, account(std::string("secret\0x", 8))), wrong);
    EXPECT_EQ(Do(DataKey::Login, account(std::string(5000, 'x'))), wrong);

    // Each guess comes from a new player, and the account is locked all the same. So is an address without one.
    const std::string tooMany = "INTERNAL_TOO_MANY_ATTEMPTS";
    // The two wrong logins above count too. With the eight guesses from 0 to 7 they make ten, so
    // the guesses 8 and 9 find the account locked.
    for (int i = 0; i < 10; ++i)
    {
        client = NewClient();
        client.Enter();
        EXPECT_EQ(Do(DataKey::Login, account("guess" + std::to_string(i))), i < 8 ? wrong : tooMany);
        EXPECT_EQ(Do(DataKey::Login, {{"email", "jim@example.org"}, {"password", "guess"}}),
            "INTERNAL_PLAYER_NOT_REGISTERED");
    }
    // The unknown address has had ten attempts in the loop, so this eleventh one is refused in the
    // same way.
    EXPECT_EQ(Do(DataKey::Login, {{"email", "jim@example.org"}, {"password", "guess"}}), tooMany);
    now += 5 * 60;
    // Even the right password doesn't open a locked account. After 5 minutes 10 are left, so the
    // lock lasts 15 minutes in all, and the next step waits for the rest.
    EXPECT_EQ(Do(DataKey::Login, account("secret")), tooMany);
    EXPECT_EQ(answer["minutes"].Int(), 10);
    now += 10 * 60;
    EXPECT_EQ(Do(DataKey::Login, account("secret")), "");
}

TEST_F(ServerAbuseTest, AFloodDoesNotFillTheLog)
{
    options.ProxyHeader = "X-Forwarded-For";
    Enter();
    client.ForwardedFor = "192.0.2.7";
    // Only what is written after this point belongs to the flood.
    const size_t before = Log().size();
    for (int i = 0; i < 3000; ++i)
    {
        // The clock moves one second per 100 requests, so the 3000 requests spread over 30
        // seconds.
        now += i % 100 == 0;
        client.Ask("/" + Repeated("ж", 200));
    }
    const std::string log = Log().substr(before);
    EXPECT_LE(std::ranges::count(log, '\n'), 640);
    // In a second with 100 requests, one is written and the other 99 are only counted.
    EXPECT_NE(log.find("99 more left out"), std::string::npos);
}

TEST_F(ServerAbuseTest, ABattlePaysNoMoreThanItsTimeAllows)
{
    Enter();
    // Each of the 1000 copies holds two events, one of huge damage and one kill, so the report
    // claims far more than any of these battles has time for.
    const std::string forged =
        Repeated(R"({"type":2,"parameterId":0,"unitId":1,"damage":1000000},)" + OneKill, 1000, ",");
    auto silverFor = [&](int seconds) {
        const int64_t before = client.Profile()["Silver"].Whole();
        Fight(client, seconds, forged);
        return client.Profile()["Silver"].Whole() - before;
    };
    EXPECT_EQ(silverFor(0), 0);
    const int64_t ofTenSeconds = silverFor(10);
    EXPECT_GT(ofTenSeconds, 0);
    EXPECT_LT(ofTenSeconds, 20'000);
    // A quarter of a day is 2160 times as long as ten seconds, yet it must pay less than 60 times
    // as much, which is what ten minutes would bring.
    EXPECT_LT(silverFor(server::Day / 4), 60 * ofTenSeconds) << "no battle lasts for hours";
}

TEST_F(ServerAbuseTest, BattlesAtTheSameTimePayNoMoreThanOne)
{
    Enter();
    const std::string report = R"({"events":[)" + Repeated(OneKill, 1000, ",") + "]}";
    const auto silverFor = [&](int count) {
        const int64_t before = client.Profile()["Silver"].Whole();
        std::vector<int> battles;
        for (int i = 0; i < count; ++i)
            battles.push_back(client.StartBattle());
        // The clock moves once for all of them, so ten battles share the same 60 seconds.
        now += 60;
        for (int battle : battles)
            client.EndBattle(battle, report);
        return client.Profile()["Silver"].Whole() - before;
    };
    silverFor(1);   // the first one of a day earns double
    EXPECT_EQ(silverFor(10), silverFor(1));
}

TEST_F(ServerAbuseTest, OutsideTextMakesNoLogLineAndNoLoginIsStored)
{
    Enter();
    // "%0A" becomes a line break when decoded. Written as it is, it would make "forged" look like
    // a log line of its own.
    const std::string body = "requestNum=1%0Aforged&vkontakte=social77&location=Test";
    client.Post("/player/log", body, client.Sign(body));
    // The same trick in the path instead of a field. It adds no row to the log table, which holds
    // only the one from the request before.
    client.Post("/data/x%0Aforged", body, client.Sign(body));
    EXPECT_EQ(Log().find("\nforged"), std::string::npos);
    EXPECT_EQ(Count("SELECT count(*) FROM log"), 1);
    EXPECT_EQ(Count("SELECT count(*) FROM log WHERE pairs LIKE '%social77%'"), 0);
}

TEST_F(ServerAbuseTest, ShellsFitOnlyTheirOwnSlot)
{
    Enter();
    // The order names a single consumable with a slot that isn't its own, and is refused as a
    // whole.
    EXPECT_EQ(Do(DataKey::BuyConsumable, {{"unitId", "1"}, {"json", R"([{"consumableId":1,"slotId":9,"count":1}])"}}),
        BadRequest);
}
