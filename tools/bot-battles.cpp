#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/devtools/trials/BattleRecorder.h"
#include "game/devtools/trials/TrackPicture.h"
#include "game/devtools/trials/TrialReport.h"
#include "tools/LocalGame.h"

#include <iostream>
#include <sys/resource.h>

using namespace engine;
using namespace KV;
using namespace KV::Trials;
namespace fs = std::filesystem;

namespace
{
constexpr const char* usage = R"(Usage: bot-battles [options]
Plays seeded battles without a screen: nine bots and an autopilot in the player's car, against a real game server.
Prints a table of how the bots drove and fought, and exits with 1 when a threshold is missed.
  --mode MODE         team (Salt Yard), deathmatch (Dry Basin), or duel (aggressors against targets); team
  --seeds COUNT       10
  --first SEED        1
  --frame SECONDS     0.02
  --picture FILE.png  a map with the bots' tracks and the places where they got stuck
  --content FOLDER    content
)";

struct TrialOptions
{
    TrialReport::Kind kind = TrialReport::Kind::Team;
    int seeds = 10;
    int first = 1;
    double frame = 0.02;
    fs::path picture;
    fs::path content = "content";
};

std::optional<TrialOptions> ReadOptions(int count, char** words)
try
{
    using Kind = TrialReport::Kind;
    const std::map<std::string, Kind> kinds{
        {"team", Kind::Team}, {"deathmatch", Kind::Deathmatch}, {"duel", Kind::Duel}};
    TrialOptions options;
    const std::map<std::string, std::function<void(const std::string&)>> readers{
        {"--mode", [&](const std::string& value) { options.kind = kinds.at(value); }},
        {"--seeds", [&](const std::string& value) { options.seeds = std::stoi(value); }},
        {"--first", [&](const std::string& value) { options.first = std::stoi(value); }},
        {"--frame", [&](const std::string& value) { options.frame = std::stod(value); }},
        {"--picture", [&](const std::string& value) { options.picture = value; }},
        {"--content", [&](const std::string& value) { options.content = value; }},
    };
    for (int i = 1; i + 1 < count; i += 2)
        readers.at(words[i])(words[i + 1]);
    return count % 2 == 1 && options.frame > 0 && options.seeds > 0 ? std::optional(options) : std::nullopt;
}
catch (const std::exception&)
{
    return std::nullopt;
}

/// One run of the game, from the start screen to the end of one battle, with a new player on a new server.
class Trial
{
public:
    Trial(const Workplace& place, const TrialOptions& options, int seed) : m_options(options), m_seed(seed)
    {
        m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto&) { Note(line); });
        m_game.emplace(place,
            LocalGame::Setup{.frame = options.frame, .isDeathmatch = options.kind == TrialReport::Kind::Deathmatch});
    }
    ~Trial()
    {
        m_game.reset();
        Log::RemoveHandler(m_logHandler);
    }

    /// The battle's scene is still loaded afterwards.
    BattleFigures Play()
    {
        BattleFigures figures;
        try
        {
            m_game->EnterHangar();
            figures = Fight(LoadBattle());
        }
        catch (const std::exception& failure)
        {
            m_errors.push_back(failure.what());
        }
        figures.seed = m_seed;
        figures.errors = m_errors;
        return figures;
    }

private:
    void Note(const Log::Line& line)
    {
        if (line.kind == LogKind::Error && !IsRoutineBotError(line.text))
            m_errors.push_back(line.text);
    }

    BattleRecorder& LoadBattle()
    {
        m_game->LoadBattle(m_seed);

        ThinkingMeter::KindsByTeam kinds;
        if (m_options.kind == TrialReport::Kind::Duel)
        {
            kinds = {BotBehaviours::Target, BotBehaviours::Target};
            (*kinds)[m_seed % 2] = BotBehaviours::Agressor;
        }
        MakeObject("Autopilot").Add<Autopilot>();
        return BattleRecorder::AddToScene(kinds);
    }

    BattleFigures Fight(Ref<BattleRecorder> recorder)
    {
        m_game->AwaitBattleStart();
        m_game->Await("the battle's end", 1000, [&] { return recorder->Figures().hasEnded; });
        return recorder->Figures();
    }

    const TrialOptions& m_options;
    int m_seed;
    std::optional<LocalGame> m_game;
    int m_logHandler;
    std::vector<std::string> m_errors;
};

void PrintBattle(const BattleFigures& battle)
{
    constexpr float longStuck = 5;
    constexpr double longThinking = 0.002;   // on a busy machine, run the seed again to see whether it repeats
    std::cout << "seed " << battle.seed << ": " << battle.Fingerprint() << "\n";
    for (const std::string& error : std::set(battle.errors.begin(), battle.errors.end()))
        std::cout << "    error, " << std::ranges::count(battle.errors, error) << " times: " << error << "\n";
    for (const auto& [place, seconds, isAtCar, state] : battle.stuckCases)
        if (seconds > longStuck)
            std::cout << Format(
                "    stuck for {0:F1} s at x {1:F0}, z {2:F0}, in state {3}\n", seconds, place.x, place.z, state);
    if (battle.longestThinking > longThinking)
        std::cout << Format("    thought for {0:F1} ms in one frame\n", 1e3 * battle.longestThinking);
    std::cout.flush();
}

int PeakMegabytes()
{
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    return int(used.ru_maxrss / 1024);
}
}

int main(int count, char** words)
{
    std::optional<TrialOptions> options = ReadOptions(count, words);
    if (!options)
    {
        std::cerr << usage;
        return 2;
    }

    Workplace place(options->content);
    std::vector<BattleFigures> battles;
    std::optional<TrackPicture> picture;
    for (int seed = options->first; seed < options->first + options->seeds; ++seed)
    {
        Trial trial(place, *options, seed);
        battles.push_back(trial.Play());
        PrintBattle(battles.back());
        if (seed == options->first)
            std::cout << "    peak memory of client and server: " << PeakMegabytes() << " MB\n";
        if (!picture && !options->picture.empty())
            picture.emplace();
        if (picture)
            picture->Add(battles.back());
    }

    TrialReport report(battles, options->kind);
    std::cout << "\n" << report.Table();
    if (picture)
        std::ofstream(options->picture, std::ios::binary) << picture->Png();
    return report.Holds() ? 0 : 1;
}
