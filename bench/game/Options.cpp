#include "engine/base/Digest.h"
#include "engine/program/Program.h"
#include "engine/scene/World.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/data/options/OptionsReader.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/game/data/ServerOptions.h"

#include <benchmark/benchmark.h>

// What the client does with the game server's options, from their last byte to the finished catalogue: 200 vehicles and
// 300 consumables that fit all of them. 20 ms is the limit.

using namespace engine;
using namespace KV;

namespace
{
constexpr int vehicles = 200;
constexpr int consumables = 300;

/// Entries like the server's own, with ids from 1 on.
Json Repeated(const Json& list, int count)
{
    Json repeated = Json::List();
    for (int id = 1; id <= count; ++id)
    {
        Json entry = list.Items()[id % list.Count()];
        entry.Set("id", id);
        repeated.Add(std::move(entry));
    }
    return repeated;
}

std::string LargeOptions()
{
    Json options = ServerOptions();
    Json& catalogue = At(options, "TavroData");
    catalogue.Set("tavro", Repeated(catalogue["tavro"], vehicles));
    catalogue.Set("consumables", Repeated(catalogue["consumables"], consumables));
    Json all = Json::List();
    for (int id = 1; id <= vehicles; ++id)
        all.Add(id);
    for (Json& consumable : catalogue.At("consumables").Items())
    {
        consumable.Set("units", all);
        At(consumable, "prices/0").Set("units", all);
    }
    return options.Write();
}

void ReadOptions(benchmark::State& state)
{
    using namespace NET::Master;
    Program program(
        {.Name = "dustline",
            .Install =
                [](Binder& bind) {
                    MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
                    bind.Contract<IMainData>().To<FakeMainData>();
                    bind.Contract<IMatchMaker>().To<FakeMatchMaker>();
                    bind.Contract<IAwards>().To<FakeAwards>();
                    bind.Contract<IDevelopmentData>().To<FakeDevelopmentData>();
                    bind.Contract<MasterChooseFactorsTest>().To<MasterChooseFactorsTest>();
                    bind.Contract<MasterChooseFactorsFromJson>().To<MasterChooseFactorsFromJson>();
                }},
        {"--headless", "--content", "content", "--data", "build/bench-options"});
    std::string answer = LargeOptions();

    for (auto _ : state)
    {
        auto begin = std::chrono::steady_clock::now();
        auto since = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(); };
        benchmark::DoNotOptimize(Sha512(answer));   // the answer's signature
        Json all = *Json::Parse(answer);
        state.counters["parsed_ms"] = since() * 1000;

        Ref<OptionsReader> reader = Services::Project().Make<OptionsReader>();
        if (!reader->Read(all) || !reader->Catalogue()->HasConsumable(consumables))
            state.SkipWithError("the options are not read");
        state.SetIterationTime(since());
    }
    state.counters["megabytes"] = double(answer.size()) / 1e6;
}
}

BENCHMARK(ReadOptions)->Unit(benchmark::kMillisecond)->UseManualTime();
