/*
 * Times one pass of the options through the client. The answer's text is hashed and parsed, an
 * OptionsReader turns it into a catalogue, a SummaryData message carries that to the data
 * container, and the container is then applied to the loaded consumables and vehicles. Install
 * surrounds the container with fakes, and ReadOptions writes the assets before anything is loaded
 * from their folder. Program, assets and container are made once and shared by the iterations,
 * while parsing and reading start afresh in each.
 */
#include "bench/game/LargeGame.h"
#include "engine/base/text/Digest.h"
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/RoutineManager.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/json/Extract.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/data/consumables/ConsumableEntity.h"
#include "game/data/options/OptionsReader.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStore.h"

#include <benchmark/benchmark.h>

// What the client does with the game server's options, from their last byte until 200 vehicles and 300 consumables,
// which fit all of them, have their part of the catalogue. 20 ms is the limit.

using namespace engine;
using namespace KV;

namespace
{
void Install(Binder& bind)
{
    using namespace NET::Master;
    // The installer is a component, so it needs a scene object below the services' root before it
    // can bind the loggers.
    MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
    // ReadOptions casts the bound main data back to FakeMainData, so another type here would break
    // it.
    bind.Contract<IMainData>().To<FakeMainData>();
    bind.Contract<IGameData>().To<FakeGameData>();
    bind.Contract<IProfile>().To<FakeProfile>();
    bind.Contract<ISceneManager>().To<FakeSceneManager>();
    bind.Contract<IStore>().To<FakeStore>();
    bind.Contract<IDataHandler>().To<FakeService<IDataHandler>>();
    bind.Contract<INotificationDispatcher>().To<FakeService<INotificationDispatcher>>();
    bind.Contract<IRoutineManager>().To<RoutineManager>();
    bind.Contract<ISender>("SenderConsumablesCoolDown").To<SenderBase>();
    bind.Contract<IMatchMaker>().To<FakeMatchMaker>();
    bind.Contract<IAwards>().To<FakeAwards>();
    bind.Contract<IDevelopmentData>().To<FakeDevelopmentData>();
    bind.Contract<MasterChooseFactorsTest>().To<MasterChooseFactorsTest>();
    bind.Contract<MasterChooseFactorsFromJson>().To<MasterChooseFactorsFromJson>();
    bind.Contract<IDataContainer>().FromTemplate("DataContainer").AtOnce();
}

// Loading and filling are two steps: the assets come from the resources, and the project's
// services then fill each one before a caller sees it.
template<class T> std::vector<Ref<T>> LoadAll(const char* folder)
{
    std::vector<Ref<T>> all = Resources::LoadAll<T>(folder);
    for (const Ref<T>& asset : all)
        Services::Project().Fill(*asset);
    return all;
}

void ReadOptions(benchmark::State& state)
{
    std::string answer = LargeOptions();
    WriteLargeAssets("build/bench-options/resources");
    Program program({.Name = "dustline", .Install = Install},
        {"--headless", "--content", "build/bench-options", "--data", "build/bench-options/data"});
    auto cars = LoadAll<VehicleHangar>("Vehicles");
    auto items = LoadAll<ConsumableEntity>("Consumables");
    Ref<FakeMainData> mainData = Services::Project().Get<IMainData>().As<FakeMainData>();
    // The fake main data gets the same objects that the loop applies to the container, not copies
    // of the assets.
    mainData->consumables.assign(items.begin(), items.end());
    Ref<IDataContainer> container = Services::Project().Get<IDataContainer>();

    for (auto _ : state)
    {
        auto begin = std::chrono::steady_clock::now();
        // Counts from the start of the iteration, so the counters are running totals: 8 ms of
        // parsing and 5 ms of reading show as 8 and 13.
        auto since = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(); };
        // The digest is not used, and DoNotOptimize keeps the compiler from dropping the work.
        benchmark::DoNotOptimize(Sha512(answer));   // the answer's signature
        Json all = *Json::Parse(answer);
        state.counters["parsed_ms"] = since() * 1000;

        // A new reader for each iteration, so that no catalogue is left over from the one before.
        Ref<OptionsReader> reader = Services::Project().Make<OptionsReader>();
        if (!reader->Read(all))
            state.SkipWithError("the options are not read");
        state.counters["read_ms"] = since() * 1000;

        // Catalogue and reward come from the reader and therefore need Read to be done. Slots and
        // bonus are taken straight from the parsed answer.
        Params summary{ServerDataType::SummaryData, all["TavroSlots"], reader->Catalogue(), all["DailyBonus"],
            reader->SocialActivationReward()};
        // Must precede the loops below, since the container learns the catalogue from this
        // message.
        Tell(*container, Message::ServerDataReceived, summary);
        for (const Ref<ConsumableEntity>& item : items)
            container->ApplyConsumable(*item);
        for (const Ref<VehicleHangar>& car : cars)
            container->ApplyUnit(*car);
        state.SetIterationTime(since());
    }
    // Millions of bytes, not mebibytes: 2,500,000 bytes give 2.5.
    state.counters["megabytes"] = double(answer.size()) / 1e6;
}
}

BENCHMARK(ReadOptions)->Unit(benchmark::kMillisecond)->UseManualTime();
