/*
 * Puts a server process under four kinds of load over HTTP: many busy players, many idle
 * connections, a large database, and requests that are big or never finish. Each benchmark starts
 * its own LoadedServer and enters with real clients before the load begins. Answers that aren't as
 * expected are added to a failures counter instead of stopping the run. The first three report
 * times, the last one the peak of the server's memory.
 */
#include "bench/server/LoadedServer.h"
#include "engine/base/text/Digest.h"
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/server/TestBrowser.h"

using namespace std::chrono_literals;
using Clock = LoadedServer::Clock;

namespace
{

/// 256 players save and poll the chat without a pause. 99 of 100 answers should come within 100 ms.
void LoadBusyPlayers(benchmark::State& state)
{
    LoadedServer server;
    // The vector is filled with copies of one client that hasn't entered yet. Each copy enters by
    // itself below.
    std::vector<TestClient> clients(256, server.NewClient());
    for (TestClient& client : clients)
        client.Enter();
    // Gives the polls something to return.
    for (int i = 0; i < 50; ++i)
        clients[i].Ask("/data/SetChatMessage", {{"room", "country"}, {"message", "Who is in for a round?"}});

    // Guards times and failures, which the players' threads share.
    std::mutex mutex;
    std::vector<double> times;
    int failures = 0;
    auto play = [&](TestClient& client, Clock::time_point end) {
        // Even rounds save and odd ones poll, beginning with a save: round 2 saves a LaunchesCount
        // of 2, round 3 polls, round 4 saves 4.
        for (int round = 2; Clock::now() < end; ++round)
        {
            const std::string data = "{\"LaunchesCount\":" + std::to_string(round) + "}";
            const std::string upToDate = std::to_string(server::GameTime(std::time(nullptr)));
            engine::Json answer;
            const double time = LoadedServer::Milliseconds([&] {
                answer = round % 2 ? client.Ask("/data/GetChatMessages", {{"country", "48"}})
                                   : client.Ask("/player/save", {{"data", data}, {"lastTimestamp", upToDate}});
            });
            // Locked after the request has been timed, so that waiting for other threads doesn't
            // count as the server's time.
            std::lock_guard lock(mutex);
            times.push_back(time);
            failures += answer["status"].Int() != 1;
        }
    };
    for (auto _ : state)
    {
        // The threads join when this vector goes out of scope at the end of the iteration, so
        // Report can read the times without the lock. Each thread has a client to itself.
        std::vector<std::jthread> threads;
        // A request that begins just before the end is still finished and counted.
        const auto end = Clock::now() + 5s;
        for (TestClient& client : clients)
            threads.emplace_back(play, std::ref(client), end);
    }
    LoadedServer::Report(state, times);
    state.counters["failures"] = failures;
}

/// An honest request beside 1,000 silent and slow connections should be answered within 100 ms.
void LoadSilentConnections(benchmark::State& state)
{
    LoadedServer server;
    TestClient client = server.NewClient();
    client.Enter();
    std::vector<RawConnection> connections;
    for (int i = 0; i < 1000; ++i)
    {
        connections.push_back(server.ConnectHttp());
        // Connections with an even index stay silent. The odd ones announce a body of 1000 bytes
        // and send none of it yet.
        if (i % 2)
            connections.back().Send("POST /player/save HTTP/1.1\r\nHost: x\r\nContent-Length: 1000\r\n\r\n");
    }
    std::vector<double> times;
    for (auto _ : state)
        for (int round = 0; round < 50; ++round)
        {
            // Starts at 1 to meet the connections that sent a header. They get one byte per round,
            // 50 of 1000 in all, so their requests are still incomplete at the end.
            for (size_t i = 1; i < connections.size(); i += 2)
                connections[i].Send("a");
            // With 50 rounds, index 49 is both the 99th percentile and the worst time.
            times.push_back(
                LoadedServer::Milliseconds([&] { state.counters["failures"] += !client.Profile().IsObject(); }));
        }
    LoadedServer::Report(state, times);
}

/// Copies player 1 and clan 1 until there are 20,000 players who have all scored, in 2,000 clans. Player 1 has given
/// something to his clan on as many days.
void Populate(const std::filesystem::path& file)
{
    // Needs player 1 and clan 1 to exist, as their rows are the source of the copies. Clans take
    // members in turn: player 2 joins clan 2, player 2000 clan 2000 and player 2001 clan 1, which
    // makes ten in each. Those up to 2000 get rank 1, so each new clan has exactly one. Scores are
    // spread over 1 to 5000: player 2 gets 1 + 15838 % 5000 = 839. The standings add up week_score
    // and so must follow clan_members. One transaction holds it all.
    server::Database(file).RunScript(R"(
        BEGIN;
        CREATE TEMP TABLE numbers AS
            WITH RECURSIVE up (n) AS (SELECT 2 UNION ALL SELECT n + 1 FROM up WHERE n < 20000) SELECT n FROM up;
        INSERT INTO players (id, name_key, name) SELECT n, 'p' || n, 'P' || n FROM numbers;
        INSERT INTO records SELECT n, json_set(record, '$.NickName', 'P' || n) FROM numbers, records WHERE player = 1;
        INSERT INTO scores SELECT n, week, 1 + n * 7919 % 5000 FROM numbers, this_week;
        INSERT INTO clans (id, name_key, state)
            SELECT n, 'c' || n, json_set(state, '$.name', 'C' || n, '$.league', 1 + n % 4) FROM numbers, clans
            WHERE id = 1 AND n <= 2000;
        INSERT INTO clan_members (player, clan, rank, week_score)
            SELECT n, 1 + (n - 1) % 2000, iif(n <= 2000, 1, 4), 1 + n * 7919 % 5000 FROM numbers;
        INSERT OR REPLACE INTO standings (clan, league, score)
            SELECT id, state ->> 'league', (SELECT sum(week_score) FROM clan_members WHERE clan = id) FROM clans;
        INSERT INTO clan_gifts SELECT 1, n, 1, 'Silver', n * 86400, 1, 0 FROM numbers;
        INSERT INTO sessions (token, player, last_used) SELECT hex(randomblob(64)), n, week - 1 FROM numbers, this_week;
        COMMIT;)");
}

/// With 20,000 players and 2,000 clans no request should take more than 100 ms, the week's end included.
void LoadLargeWorld(benchmark::State& state)
{
    LoadedServer server;
    TestClient client = server.NewClient();
    client.Enter();
    // Founds the clan that Populate copies, so it has to come first.
    client.SendForm("/public/clan", "name=Rust&slogan=Never+shiny&image=clan_2");
    Populate(server.Options.Database);

    const std::pair<const char*, TestClient::Fields> requests[]{
        {"/options/load", {}},
        {"/player/save", {{"data", "{}"}, {"lastTimestamp", "0"}}},
        {"/data/GetScore", {}},
        {"/data/ClanActionTournament", {}},
        {"/data/ClanActionClanInfoTop", {{"clanId", "1999"}}},
        {"/data/GetChatMessages", {}},
        {"/statistics/friends", {}},
    };
    // Keeps the slowest time under each name. The same requests are measured before and after the
    // week's end, so 40 ms and then 120 ms leave 120. A counter that wasn't set yet starts at 0.
    auto measure = [&](const std::string& name, const char* path, const TestClient::Fields& fields) {
        const double time = LoadedServer::Milliseconds(
            [&] { state.counters["failures"] += client.Ask(path, fields)["status"].Int() != 1; });
        state.counters[name] = std::max<double>(state.counters[name], time);
    };
    for (auto _ : state)
    {
        for (const auto& [path, fields] : requests)
            measure(path, path, fields);
        for (const char* page : {"/public/clan/search/c19", "/public/profile/contribution"})
        {
            // The first visit isn't timed. The page is then opened again at the address where the
            // browser ended up, and that visit is measured.
            TestBrowser browser;
            browser.Open(client.PageAddress(page));
            state.counters[page] = LoadedServer::Milliseconds([&] { browser.Open(browser.Address()); });
        }

        // The time is worked out once and captured, so the restarted server's clock stands still
        // one week ahead.
        server.Options.Clock = [nextWeek = std::time(nullptr) + server::Week] { return nextWeek; };
        server.Restart();
        // The restarted process may listen on another port.
        client.Connect(server.Url());
        // The first request after the restart gets a name of its own, so that the cost of the new
        // week isn't mixed up with an ordinary load of the options.
        measure("end of week", "/options/load", {});
        for (const auto& [path, fields] : requests)
            measure(path, path, fields);
    }
}

/// No way of sending or asking for much should take the server above 200 MiB.
void LoadHttpMemory(benchmark::State& state)
{
    LoadedServer server;
    TestClient client = server.NewClient();
    client.Enter();
    // Base64 turns each three bytes into four characters, so these 3,900,006 bytes become
    // 5,200,008.
    const std::string picture = engine::ToBase64("\x89PNG\r\n" + std::string(3'900'000, 'x'));
    const std::string url = client.Ask("/upload/screenshot", {{"image", picture}})["url"].Text();
    std::string chunks, headers;
    // 186A0 is 100,000 in hexadecimal, the length of the chunk. Seventy make 7,000,000 bytes, and
    // as no chunk of length zero follows, the body never ends.
    for (int i = 0; i < 70; ++i)
        chunks += "186A0\r\n" + std::string(100'000, 'a') + "\r\n";
    // Adds up to 14,400 bytes of header lines. No empty line follows them in the request, so its
    // header is never complete.
    for (int i = 0; i < 2400; ++i)
        headers += "A: b\r\n";

    const std::string http = " HTTP/1.1\r\nHost: x\r\n";
    // Each entry holds the number of connections and what each of them sends. The last one asks
    // four times for the whole of the uploaded picture, by its path without the host.
    const std::pair<int, std::string> attacks[]{
        {100, "PUT /x" + http + "Content-Encoding: gzip\r\nContent-Length: 300000\r\n\r\n" + std::string(300'000, 'a')},
        {100, "POST /upload/screenshot" + http + "Transfer-Encoding: chunked\r\n\r\n" + chunks},
        {100, "POST /upload/screenshot" + http + "Content-Length: 7000000\r\n\r\n" + std::string(7'000'000, 'a')},
        {300, "POST /public/clan" + http + "Content-Length: 1000000\r\n\r\na=" + std::string(999'998, '\xFF')},
        {3000, "GET /eula" + http + headers},
        {200, "GET " + url.substr(url.find("/pictures/")) + http + "Range: bytes=0-,0-,0-,0-\r\n\r\n"},
    };
    for (auto _ : state)
        for (const auto& [count, request] : attacks)
        {
            // Holds the connections open until the profile has been asked for, then closes them
            // before the next kind of request. Nothing reads their answers, so these may pile up
            // on the server's side.
            std::vector<RawConnection> connections;
            for (int i = 0; i < count; ++i)
                connections.emplace_back(server.ConnectHttp()).Send(request);
            // An ordinary client must still get its profile while the connections are open.
            state.counters["failures"] += !client.Profile().IsObject();
        }
    // The peak covers the process from its start, the upload of the picture included.
    state.counters["peak_MiB"] = server.PeakMebibytes();
}

}

LOAD_BENCHMARK(LoadBusyPlayers);
LOAD_BENCHMARK(LoadSilentConnections);
LOAD_BENCHMARK(LoadLargeWorld);
LOAD_BENCHMARK(LoadHttpMemory);
