/*
 * Plays one battle for each seed, gathers figures on the player and the bots, and judges them
 * against goals that depend on the player's garage and firing. ReadOptions parses the command
 * line, and main then creates a Trial for each run, whose Play goes from the hangar through the
 * battle to the pay. Further runs of a seed are merged into the figures of its last run. After the
 * last seed TrialReport prints the table and decides the exit code. Only one Trial exists at a
 * time, since each changes process-wide state such as the log handlers and Overlay::Covering.
 */
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Overlay.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "game/core/values/Currency.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/devtools/trials/BattleRecorder.h"
#include "game/devtools/trials/TrackPicture.h"
#include "game/devtools/trials/TrialReport.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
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
Prints a table of how the player fared and how the bots drove and fought, and exits with 1 when a threshold is missed.
  --mode MODE         team (Salt Yard), deathmatch (Dry Basin), or duel (aggressors against targets); team
  --map NAME          another map of that mode, by its scene's name, such as scnb_flotsa_1
  --garage CARS       what the player owns: first (his first battle, with one car), early (his second to sixth battle),
                      day3, day10, day30, or a list such as Kettle:333,Hayfork with the levels of gun, armour and tracks
  --fire SHARE        of the time in which he fires if he can. People are at 0.5, slow ones at 0.25; 1
  --seeds COUNT       10
  --first SEED        1
  --runs COUNT        of each seed; 1. Further runs must go the same way, and tell long thinking from a stalled machine
  --frame SECONDS     0.02
  --picture FILE.png  a map with the bots' tracks and the places where they got stuck
  --screenshots DIR   the screen every two seconds while the player's car lives; needs a display
  --content FOLDER    content
)";

struct TrialOptions
{
    using Kind = TrialReport::Kind;

    Kind kind = Kind::Team;
    std::optional<MapId> map;
    std::optional<CareerStage> stage;   // else the ready player's garage
    double fire = 1;
    int seeds = 10;
    int first = 1;
    int runs = 1;
    double frame = 0.02;
    fs::path picture;
    fs::path screenshots;
    fs::path content = "content";
};

// A text that names no known stage is parsed as a list of cars and becomes a stage with that
// single garage, named by the text itself. If parsing fails, value() throws and ReadOptions
// answers with nothing.
CareerStage ReadStage(const std::string& text)
{
    const std::vector<CareerStage>& stages = CareerStage::All();
    const auto known = std::ranges::find(stages, text, &CareerStage::name);
    return known != stages.end() ? *known : CareerStage{text, {Garage::Parse(text).value()}};
}

std::optional<TrialOptions> ReadOptions(int count, char** words)
try
{
    using Kind = TrialReport::Kind;
    const std::map<std::string, Kind> kinds{
        {"team", Kind::Team}, {"deathmatch", Kind::Deathmatch}, {"duel", Kind::Duel}};
    TrialOptions options;
    // Each reader may throw, for an unknown mode or map as for a bad number. The handler of the
    // whole function catches that, so any such mistake ends in the usage text.
    const std::map<std::string, std::function<void(const std::string&)>> readers{
        {"--mode", [&](const std::string& value) { options.kind = kinds.at(value); }},
        {"--map", [&](const std::string& value) { options.map = engine::Parse<MapId>(value).value(); }},
        {"--garage", [&](const std::string& value) { options.stage = ReadStage(value); }},
        {"--fire", [&](const std::string& value) { options.fire = std::stod(value); }},
        {"--seeds", [&](const std::string& value) { options.seeds = std::stoi(value); }},
        {"--first", [&](const std::string& value) { options.first = std::stoi(value); }},
        {"--runs", [&](const std::string& value) { options.runs = std::stoi(value); }},
        {"--frame", [&](const std::string& value) { options.frame = std::stod(value); }},
        {"--picture", [&](const std::string& value) { options.picture = value; }},
        {"--screenshots", [&](const std::string& value) { options.screenshots = value; }},
        {"--content", [&](const std::string& value) { options.content = value; }},
    };
    // Options come in pairs of name and value, and an unknown name makes at() throw. A last word
    // without a partner is not read here but makes count even, which the return below rejects:
    // "--seeds 5 --runs" gives a count of 4.
    for (int i = 1; i + 1 < count; i += 2)
        readers.at(words[i])(words[i + 1]);
    // Decided after all words are read, so --garage and --mode may come in either order.
    // Deathmatch and duel keep their kind even with a garage.
    if (options.kind == Kind::Team && options.stage)
        options.kind = Kind::Career;
    return count % 2 == 1 && options.frame > 0 && options.seeds > 0 ? std::optional(options) : std::nullopt;
}
catch (const std::exception&)
{
    return std::nullopt;
}

/// None for a garage or a driver of the caller's own.
TrialReport::Goals GoalsFor(const TrialOptions& options)
{
    constexpr double casual = 0.5, slow = 0.25;
    // The shares are compared exactly as doubles. That works because 0.5 and 0.25 have exact
    // binary forms; a share of 0.3, or the default of 1, finds no goals.
    static const std::map<std::pair<std::string, double>, TrialReport::Goals> goals{
        {{"first", casual},
            {.leastDriving = 75, .leastWins = 65, .mostWins = 92, .leastWrecks = 2, .mostWithoutWreck = 20}},
        {{"first", slow}, {.leastDriving = 75, .leastWins = 50, .leastWrecks = 1, .mostWithoutWreck = 20}},
        {{"early", casual}, {.leastWins = 65, .mostWins = 90}},
        {{"early", slow}, {.leastWins = 50}},
        {{"later", casual}, {.leastWins = 50, .mostWins = 70}},
        {{"later", slow}, {.leastWins = 35}},
    };
    if (!options.stage)
        return {};
    const std::string& stage = options.stage->name;
    // day3, day10 and day30 share the goals of "later".
    const auto found = goals.find({stage.starts_with("day") ? "later" : stage, options.fire});
    return found == goals.end() ? TrialReport::Goals() : found->second;
}

/// One run of the game, from the start screen to the end of one battle, with a new player on a new server.
class Trial
{
public:
    // The handler is added before the game exists, so errors while it starts are noted too. Only a
    // reference to the options is kept, so they must outlive the trial.
    Trial(const Workplace& place, const TrialOptions& options, int seed) : m_options(options), m_seed(seed)
    {
        m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto&) { Note(line); });
        m_game.emplace(place,
            LocalGame::Setup{.frame = options.frame,
                .isDeathmatch = options.kind == TrialReport::Kind::Deathmatch,
                .hasWindow = !options.screenshots.empty()});
        ++*Overlay::Covering;   // only screenshots are drawn
    }
    ~Trial()
    {
        // The game ends first, while the handler can still take what it logs. The handler holds
        // this object's address, so it must be gone before the members are.
        m_game.reset();
        Log::RemoveHandler(m_logHandler);
    }

    /// The battle's scene is still loaded afterwards.
    BattleFigures Play()
    {
        BattleFigures figures;
        // A failure, such as a wait that runs out, becomes one more error of this battle, and the
        // remaining seeds are still played. The figures then keep their initial values, apart from
        // the seed and the errors set below.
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

    const BattleFigures& PlayerFigures() const { return m_playerFigures; }

private:
    void Note(const Log::Line& line)
    {
        if (line.kind == LogKind::Error && !IsRoutineBotError(line.text))
            m_errors.push_back(line.text);
    }

    BattleRecorder& LoadBattle()
    {
        m_game->LoadBattle(m_seed);

        MeasuredBots::KindsByTeam kinds;
        if (m_options.kind == TrialReport::Kind::Duel)
        {
            // The aggressors change sides with the seed: seed 4 puts them in team 0, seed 7 in
            // team 1.
            kinds = {BotBehaviours::Target, BotBehaviours::Target};
            (*kinds)[m_seed % 2] = BotBehaviours::Agressor;
        }
        // Added once the battle is loaded and before Fight awaits its start, so that both are
        // there from the first moment.
        MakeObject("Autopilot").Add<Autopilot>().Fire = m_options.fire;
        return BattleRecorder::AddToScene(kinds);
    }

    BattleFigures Fight(Ref<BattleRecorder> recorder)
    {
        m_game->AwaitBattleStart();
        // The condition is also where screenshots are taken, as it is tested while the battle
        // runs.
        m_game->Await("the battle's end", 1000, [&] {
            if (!m_options.screenshots.empty())
                TakeScreenshotWhenDue(recorder->Figures().duration);
            return recorder->Figures().hasEnded;
        });
        m_playerFigures = recorder->PlayerFigures();
        // Copies, taken before AwaitPay runs more frames.
        BattleFigures figures = recorder->Figures();
        figures.playerSilver = AwaitPay();
        return figures;
    }

    // Runs a fixed 3 s of game time, about 150 frames of 0.02 s, and returns how far the balance
    // has moved. It doesn't stop at the first change, and gives 0 if none came in that time.
    int64_t AwaitPay()
    {
        Currency& balance = Services::Project().Get<IProfile>()->Balance();
        const int64_t before = balance.Silver();
        constexpr double answerTime = 3;   // s
        for (double passed = 0; passed < answerTime; passed += m_options.frame)
        {
            m_game->FinishBackgroundWork();
            m_game->Frame();
        }
        return balance.Silver() - before;
    }

    void TakeScreenshotWhenDue(float battleTime)
    {
        constexpr float interval = 2;
        Ref<IUnitBehaviour> car = Services::Active().Get<IBattleController>()->CurrentUnit();
        if (battleTime < m_nextScreenshot || !car || car->IsDestroyed())
            return;
        // Counted from this picture, so two pictures are at least 2 s apart and their names, in
        // whole seconds, can't collide within a run. A further run of the same seed overwrites
        // files of the same name.
        m_nextScreenshot = battleTime + interval;
        // Uncovered just for the picture and covered again after it, which leaves the count as the
        // constructor set it.
        --*Overlay::Covering;
        std::ofstream(m_options.screenshots / Format("{0}-{1:D3}.png", m_seed, int(battleTime)), std::ios::binary)
            << Screen::Picture();
        ++*Overlay::Covering;
    }

    const TrialOptions& m_options;
    int m_seed;
    // Optional, so that the constructor can add the log handler before the game starts and the
    // destructor can end the game before removing it.
    std::optional<LocalGame> m_game;
    int m_logHandler;
    std::vector<std::string> m_errors;
    BattleFigures m_playerFigures;
    float m_nextScreenshot = 0;
};

void PrintBattle(const BattleFigures& battle)
{
    constexpr float longStuck = 5;
    constexpr double longThinking = 0.001;   // half of what a frame may take
    std::cout << "seed " << battle.seed << ": " << battle.Fingerprint() << "\n";
    // The set gives each distinct text once; the count is taken from the full list.
    for (const std::string& error : std::set(battle.errors.begin(), battle.errors.end()))
        std::cout << "    error, " << std::ranges::count(battle.errors, error) << " times: " << error << "\n";
    for (const auto& [place, seconds, isAtCar, state] : battle.stuckCases)
        if (seconds > longStuck)
            std::cout << Format(
                "    stuck for {0:F1} s at x {1:F0}, z {2:F0}, in state {3}\n", seconds, place.x, place.z, state);
    // cpu is in seconds, hence the factor 1e3 for the printed milliseconds.
    for (size_t frame = 0; frame < battle.thinking.size(); ++frame)
        if (auto [cpu, work] = battle.thinking[frame]; cpu > longThinking)
            std::cout << Format("    thought for {0:F1} ms in frame {1}, mostly: {2}\n", 1e3 * cpu, int(frame), work);
    std::cout.flush();
}

// Shares are taken over all battles together, not averaged by battle: 5 hits of 10 shots and 10 of
// 40 give 30 %, not 37.5 %.
void PrintPlayer(const std::vector<BattleFigures>& battles)
{
    float alive = 0, stuck = 0, longestStuck = 0, hits = 0, shots = 0;
    for (const BattleFigures& battle : battles)
    {
        alive += battle.livingTime;
        hits += float(battle.hits);
        shots += float(battle.shots);
        for (const BattleFigures::StuckCase& each : battle.stuckCases)
        {
            stuck += each.seconds;
            longestStuck = std::max(longestStuck, each.seconds);
        }
    }
    // Both are divisors below, so nothing is printed if the player never lived or never fired.
    if (alive > 0 && shots > 0)
        std::cout << Format(
            "\nThe player lives {0:F0} s a battle, hits with {1:F0} % of his shots, and is stuck {2:F1} % "
            "of his time, at most for {3:F1} s.\n",
            alive / float(battles.size()), 100 * hits / shots, 100 * stuck / alive, longestStuck);
}

int PeakMegabytes()
{
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    // Linux counts ru_maxrss in kilobytes. It is the peak of the whole process so far and never
    // falls, so main prints it just after the first seed.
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

    // Must be set before the first trial, as it governs how all of them run.
    awaitsBackgroundJobs = true;   // one seed, one result
    Workplace place(options->content);
    if (options->map)
        place.OfferOnlyMap(*options->map);
    std::vector<BattleFigures> battles, ofPlayer;
    std::optional<TrackPicture> picture;
    for (int seed = options->first; seed < options->first + options->seeds; ++seed)
    {
        if (options->stage)
            place.GivePlayer(options->stage->garages[size_t(seed) % options->stage->garages.size()]);
        std::vector<BattleFigures> otherRuns;
        // Starts at 1 because the trial below is the last of the runs. Each of these is a
        // temporary, so its game has ended before the next begins.
        for (int run = 1; run < options->runs; ++run)
            otherRuns.push_back(Trial(place, *options, seed).Play());
        // Named, so that its game and the loaded scene last until the end of this pass, while the
        // picture is made below.
        Trial trial(place, *options, seed);
        battles.push_back(trial.Play());
        for (const BattleFigures& again : otherRuns)
            battles.back().AddRun(again);
        ofPlayer.push_back(trial.PlayerFigures());
        PrintBattle(battles.back());
        std::cout << Format("    the player wrecked {0} and earned {1} silver\n", battles.back().playerKills,
            battles.back().playerSilver);
        if (seed == options->first)
            std::cout << "    peak memory of client and server: " << PeakMegabytes() << " MB\n";
        // Created once, in the first pass, and then given the tracks of every seed.
        if (!picture && !options->picture.empty())
            picture.emplace();
        if (picture)
            picture->Add(battles.back());
    }

    // Takes the battles over, so the list can't be used after this. The player's figures are kept
    // apart in ofPlayer.
    TrialReport report(std::move(battles), options->kind, GoalsFor(*options));
    std::cout << "\n" << report.Table();
    PrintPlayer(ofPlayer);
    if (picture)
        std::ofstream(options->picture, std::ios::binary) << picture->Png();
    return report.Holds() ? 0 : 1;
}
