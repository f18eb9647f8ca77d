/*
 * Times how a client takes in the options and then a large profile, and how long the same profile
 * takes when it arrives again as a change. Client holds one headless program whose services are
 * partly fakes and partly those of PlayerServices. WriteContent has to run before a Client is
 * built, because the program finds its content in that folder. Both benchmarks then take the
 * options before the profile. EnterGame goes through the raw text, while ChangeEveryVehicle
 * applies a document that is already in memory.
 */
#include "bench/game/LargeGame.h"
#include "engine/base/text/Digest.h"
#include "engine/program/Program.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/options/OptionsReader.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeServerList.h"
#include "tests/fakes/FakeUI.h"
#include "tests/fakes/social/FakeSocialSettings.h"
#include "tests/game/data/PlayerServices.h"

#include <benchmark/benchmark.h>

// What the player waits for between the game server's last byte and the hangar: options, catalogue and profile in 30
// ms. A change set with every vehicle may take 2 ms, an eighth of a frame.

using namespace engine;
using namespace KV;

namespace
{
// The static TakeOptions works on the project's services, so it too needs a living Client whose
// program has bound them.
class Client
{
public:
    // The installer captures this and uses m_services, so a Client has to stay where it was built.
    Client()
        : m_program({.Name = "dustline", .Install = [this](Binder& bind) { Install(bind); }},
              {"--headless", "--content", "build/bench-profile", "--data", "build/bench-profile/data"})
    {
        m_program.Frame();
        Services::Project().Get<IProfile>()->SetHangarTutorialCompleted(true);
    }

    /// An answer of the game server, from its last byte on.
    static Json Receive(const std::string& answer)
    {
        // Hashing is part of the wait, though the digest is not used here. DoNotOptimize keeps it
        // from being removed.
        benchmark::DoNotOptimize(Sha512(answer));
        return *Json::Parse(answer);
    }
    static void TakeOptions(const Json& all)
    {
        Ref<OptionsReader> reader = Services::Project().Make<OptionsReader>();
        reader->Read(all);
        // Taken after Read, which provides the catalogue and the reward.
        Params summary{ServerDataType::SummaryData, all["TavroSlots"], reader->Catalogue(), all["DailyBonus"],
            reader->SocialActivationReward()};
        Tell(*Services::Project().Get<IDataContainer>(), Message::ServerDataReceived, summary);
    }
    void TakeProfile(const Json& profile)
    {
        Services::Project().Get<IProfile>()->ApplyProfileChanges(profile);
        // Drops what was heard during the change, so that the list can't grow from one iteration
        // to the next.
        m_services.notifications->heard.clear();
    }

    // The templates are copied from a path relative to the working directory, so the benchmark has
    // to start where content/resources can be found.
    static void WriteContent()
    {
        std::filesystem::path resources = "build/bench-profile/resources";
        WriteLargeAssets(resources, "Entities/HangarVehicles/Tavro", "Entities/Consumables");
        std::filesystem::create_directories(resources / "_ProjectContext");
        // Both benchmarks write to this folder, and an earlier run may have left its copies.
        // Without overwrite_existing the second copy would throw.
        for (const char* name : {"MainData", "Profile", "DataContainer"})
            std::filesystem::copy("content/resources/_ProjectContext/" + std::string(name) + ".object.json",
                resources / "_ProjectContext", std::filesystem::copy_options::overwrite_existing);
    }

private:
    // Profile and data container are not named here although the methods above ask for them. Their
    // contracts come from the two calls on m_services at the end.
    void Install(Binder& bind)
    {
        using namespace NET::Master;
        MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
        bind.Contract<IGameData>().To<FakeGameData>();
        bind.Contract<IDataHandler>().To<FakeService<IDataHandler>>();
        bind.Contract<IMatchMaker>().To<FakeMatchMaker>();
        bind.Contract<IAwards>().To<FakeAwards>();
        bind.Contract<IDevelopmentData>().To<FakeDevelopmentData>();
        bind.Contract<ILocalization>().To<FakeLocalization>();
        bind.Contract<IOptions>().To<FakeOptions>();
        bind.Contract<IServerList>().To<FakeServerList>();
        bind.Contract<ISocialSettings>().To<FakeSocialSettings>();
        bind.Contract<IUI>().To<FakeUI>();
        bind.Contract<MasterChooseFactorsTest>().To<MasterChooseFactorsTest>();
        bind.Contract<MasterChooseFactorsFromJson>().To<MasterChooseFactorsFromJson>();
        m_services.Bind(bind);
        m_services.BindProfile(bind);
    }

    // Must be declared before m_program: the program runs Install while it is being constructed,
    // and Install already uses the services.
    PlayerServices m_services;
    Program m_program;
};

void EnterGame(benchmark::State& state)
{
    Client::WriteContent();
    std::string options = LargeOptions();
    // Written out as text, so that parsing the profile is part of the measured time.
    std::string profile = LargeProfile().Write();
    for (auto _ : state)
    {
        // Built before the clock starts, so the program's start isn't counted. A new one for each
        // iteration means that options and profile always meet a client that has neither.
        Client client;
        auto begin = std::chrono::steady_clock::now();
        auto since = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(); };
        Client::TakeOptions(Client::Receive(options));
        // A part of the iteration's time, not an addition to it: the clock runs on through the
        // profile.
        state.counters["options_ms"] = since() * 1000;
        client.TakeProfile(Client::Receive(profile));
        state.SetIterationTime(since());
    }
}

void ChangeEveryVehicle(benchmark::State& state)
{
    Client::WriteContent();
    Client client;
    Client::TakeOptions(Client::Receive(LargeOptions()));
    Json profile = LargeProfile();
    // The first application fills the empty profile and stays outside the loop. The timed ones
    // meet a profile that already holds each vehicle.
    client.TakeProfile(profile);
    for (auto _ : state)
        client.TakeProfile(profile);
}
}

BENCHMARK(EnterGame)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(ChangeEveryVehicle)->Unit(benchmark::kMillisecond);
