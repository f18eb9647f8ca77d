#include <benchmark/benchmark.h>

#include "server/GameServer.h"
#include "server/Settings.h"
#include "tests/server/TestClient.h"

namespace
{

/// A signed save that changes the player's record, from the client's call to the checked answer. The change is on disk
/// by then; 5 ms in the median is the limit.
void SaveProfile(benchmark::State& state)
{
    // Not in the system's folder for temporary files, which may lie in memory.
    std::filesystem::path folder = std::filesystem::absolute("build/bench-server");
    std::filesystem::remove_all(folder);
    server::ServerOptions options{
        .Port = 0, .Settings = folder / "settings.json", .Database = folder / "server.db", .ReadyPlayers = true};
    const engine::Json settings = server::ReadSettings(options.Settings);
    server::GameServer gameServer(options);
    gameServer.Start();
    TestClient client(gameServer.Url(), settings["signingKey"].Text());
    client.Enter();

    std::vector<double> milliseconds;
    int launches = 1;
    for (auto _ : state)
    {
        std::string data = "{\"LaunchesCount\":" + std::to_string(++launches) + "}";
        auto begin = std::chrono::steady_clock::now();
        client.Ask("/player/save", {{"data", data}, {"timestamp", "0"}, {"lastTimestamp", "9000000000"}});
        std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
        milliseconds.push_back(time.count());
    }
    if (client.Profile()["LaunchesCount"].Int() != launches)
        state.SkipWithError("The saves have not arrived");

    auto middle = milliseconds.begin() + milliseconds.size() / 2;
    std::ranges::nth_element(milliseconds, middle);
    state.counters["median_ms"] = *middle;
    gameServer.Stop();
    std::filesystem::remove_all(folder);
}

}

BENCHMARK(SaveProfile)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(2000);
