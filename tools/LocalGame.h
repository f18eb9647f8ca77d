#pragma once

#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Json.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/input/Keyboard.h"
#include "engine/net/WebCall.h"
#include "engine/program/Program.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/wiring/ProjectInstaller.h"
#include "server/GameServer.h"
#include "tools/Garage.h"

#include <unistd.h>

namespace KV::Trials
{
/// A temporary folder with a copy of the content and its packed bundles.
struct Workplace
{
    using Path = std::filesystem::path;

    const Path folder = std::filesystem::temp_directory_path() / ("dustline-trials-" + std::to_string(getpid()));
    const Path content = folder / "content";
    const Path bundles = folder / "bundles";
    const Path settings = folder / "settings.json";
    const Path run = folder / "run";   // the database and the client's data, new for each game

    explicit Workplace(const Path& original) : m_rules(Read(original / "server/rules.json"))
    {
        std::filesystem::create_directories(folder);
        std::filesystem::copy(original, content, std::filesystem::copy_options::recursive);
        engine::PackBundles(content / "bundles", bundles);
    }
    ~Workplace() { std::filesystem::remove_all(folder); }

    void PointClientAt(const std::string& url) const
    {
        Edit("resources/_ProjectContext/ServerList.object.json",
            [&](engine::Json& list) { list.At("ServerList").At("servers").Items().front().Set("URL", url); });
    }

    /// The player has done the tutorials.
    void GivePlayer(const Garage& garage) const
    {
        using engine::Json;
        Edit("server/rules.json", [&](Json& rules) {
            rules.Set("readyPlayer", m_rules["readyPlayer"]);
            Json& player = rules.At("readyPlayer");
            player.Set("vehicles", VehiclesOf(garage));
            Json& record = player.At("record");
            record.Set("CurrentTank", std::as_const(player)["vehicles"].Items().front()["ids"].Items().front());
            record.Set("TavroSlots", int(garage.cars.size()));
            record.At("OverallBattleStatistics").Set("BattlesCount", garage.battlesFought + 1);   // with the lesson
            for (const char* key : {"Silver", "ExperiencePoints"})   // with more the coach would begin another lesson
                record.Set(key, m_rules["newPlayer"]["record"][key]);
        });
    }

    bool IsForDeathmatch(MapId map) const
    {
        const engine::Json options = Read(content / "server/options.json");
        return std::ranges::any_of(options["Maps"].Items(), [&](const engine::Json& entry) {
            return entry["mapId"].Int() == int(map) && entry["mode"].Text() == "Deathmatch";
        });
    }

    /// Of the maps that the server offers for a game mode, only this one stays.
    void OfferOnlyMap(MapId map) const
    {
        Edit("server/options.json", [&](engine::Json& options) {
            for (engine::Json& entry : options.At("Maps").Items())
                entry.Set("isEnabled", entry["mapId"].Int() == int(map));
        });
    }

private:
    static engine::Json Read(const Path& file) { return engine::Json::Parse(engine::ReadFile(file).value()).value(); }

    /// As the server's rules list them. A newcomer's first car carries the patch kit that his coach has made him buy,
    /// and his other cars carry no supplies; later all do.
    engine::Json VehiclesOf(const Garage& garage) const
    {
        using engine::Json;
        const Json options = Read(content / "server/options.json");
        Json vehicles = Json::List();
        for (const auto& [name, gun, armour, tracks] : garage.cars)
        {
            const std::vector<Json>& known = options["TavroData"]["tavro"].Items();
            const auto car = std::ranges::find(known, name, [](const Json& entry) { return entry["tankName"].Text(); });
            if (car == known.end())
                throw std::runtime_error("there is no car " + name);
            Json vehicle = m_rules[garage.IsOfNewcomer() ? "newPlayer" : "readyPlayer"]["vehicles"].Items().front();
            if (garage.IsOfNewcomer() && vehicles.Count() == 0)
                vehicle.Set("items", Json::List({Json::Object({{"slot", 2}, {"id", 11}, {"count", 1}})}));
            vehicle.Set("ids", Json::List({(*car)["id"]}));
            vehicle.Set("moduleLevels", Json::Object({{"Cannon", gun}, {"Armor", armour}, {"Tracks", tracks}}));
            vehicles.Add(std::move(vehicle));
        }
        return vehicles;
    }

    void Edit(const Path& contentFile, const std::function<void(engine::Json&)>& change) const
    {
        engine::Json json = Read(content / contentFile);
        change(json);
        std::ofstream(content / contentFile) << json.Write();
    }

    engine::Json m_rules;   // of the original content
};

/// The whole game with a stepped clock and a new player on a new server, for tools that play battles. It needs both the
/// wiring and the server, which no module may know.
class LocalGame
{
public:
    struct Setup
    {
        double frame = 0.02;   // seconds
        bool isDeathmatch = false;
        bool hasWindow = false;
    };

    LocalGame(const Workplace& place, Setup setup) : m_frame(setup.frame)
    {
        std::filesystem::remove_all(place.run);
        std::filesystem::create_directories(place.run);
        m_server.emplace(server::ServerOptions{.Port = 0,
            .Content = place.content,
            .Bundles = place.bundles,
            .Settings = place.settings,
            .Database = place.run / "server.db",
            .ReadyPlayers = true,
            .Deathmatch = setup.isDeathmatch,
            .Clock = [this] { return m_now.load(); },
            .Elapsed = [this] { return m_now.load(); }});
        m_server->Start();
        place.PointClientAt(m_server->Url());
        std::vector<std::string> options{"--content", place.content, "--data", place.run, "--settings", place.settings};
        if (!setup.hasWindow)
            options.push_back("--headless");
        m_program.emplace(engine::Setup{.Name = "dustline", .Install = InstallProject}, options);
    }

    /// Waits for background threads and the server between two frames, which makes runs deterministic.
    void FinishBackgroundWork()
    {
        while (engine::backgroundJobs > 0 || engine::MoveWebCalls() > 0)
            std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    void Frame()
    {
        m_program->Frame(m_frame);
        m_now = engine::Time().UtcNow().seconds;
    }

    /// Runs frames until the condition holds. Throws after `seconds` of game time.
    void Await(const std::string& what, double seconds, const std::function<bool()>& reached)
    {
        for (double passed = 0; !reached(); passed += m_frame)
        {
            if (passed > seconds)
                throw std::runtime_error("waited in vain for " + what);
            FinishBackgroundWork();
            Frame();
        }
    }

    void EnterHangar()
    {
        using namespace engine;
        Await("the hangar", 60, [] {
            Keyboard::Set(Key::J, !Keyboard::Held(Key::J));   // any key
            return KELGUI::WindowExists(KELWindow::PanelBot);
        });
        Keyboard::Set(Key::J, false);
    }

    void LoadBattle(uint64_t seed)
    {
        using namespace engine;
        Services& project = Services::Project();
        Ref<ISceneManager> scenes = project.Get<ISceneManager>();
        if (scenes->BattleMaps().empty())
            throw std::runtime_error("the server offers no map for this mode");
        Params request{scenes->BattleMaps().front()->Path()};
        Random::Global().Seed(seed);
        scenes->Reaction(Message::LoadMapRequest, request);
        Await("the map", 30, [] { return Services::Active().Has<IBattleController>(); });
    }

    void AwaitBattleStart()
    {
        Await("the battle's start", 90,
            [] { return engine::Services::Active().Get<IBattleController>()->BattleStarted(); });
    }

private:
    double m_frame;
    std::atomic<int64_t> m_now = std::time(nullptr);   // the server pays only for what the game's time allows
    std::optional<server::GameServer> m_server;
    std::optional<engine::Program> m_program;
};
}
