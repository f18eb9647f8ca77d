/*
 * Turns the figures of many battles into rows of text, each with a value and, where a goal
 * applies, the bounds that it must keep. The constructor does the judging: it first looks at how
 * many battles ended, drops the others, and then appends rows in the order in which Table prints
 * them. Sum, Mean and Largest read one figure from each battle left in m_battles, so their results
 * depend on whether the dropping has happened yet. A duel and a career stop early, with fewer
 * rows.
 */
#include "game/devtools/trials/TrialReport.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

using namespace engine;

namespace KV::Trials
{
namespace
{
using Figures = BattleFigures;

// Gives 0 for an empty whole, so callers need no check for battles without kills or bots. Divided
// by 100 it serves them as a plain ratio with the same guard.
double Percent(double part, double whole) { return whole > 0 ? 100 * part / whole : 0; }

/// The sums of a count by name over all battles, as "name count" pairs.
template<class Map>
std::vector<std::string> Totals(
    const std::vector<Figures>& battles, Map Figures::*counts, double scale, const char* pattern)
{
    Map totals;
    for (const Figures& battle : battles)
        for (const auto& [name, count] : battle.*counts)
            totals[name] += count;
    std::vector<std::string> texts;
    for (const auto& [name, count] : totals)
        texts.push_back(Format(pattern, name, count * scale));
    return texts;
}
}

template<class Figure> double TrialReport::Sum(Figure figure) const
{
    // The figure may be a member pointer or a lambda, as std::invoke takes both. A bool counts as
    // 0 or 1, which makes its Mean a share.
    double sum = 0;
    for (const Figures& battle : m_battles)
        sum += double(std::invoke(figure, battle));
    return sum;
}

template<class Figure> double TrialReport::Largest(Figure figure) const
{
    // Starts at 0, which is also the answer when there are no battles.
    double largest = 0;
    for (const Figures& battle : m_battles)
        largest = std::max(largest, double(std::invoke(figure, battle)));
    return largest;
}

TrialReport::TrialReport(std::vector<Figures> battles, Kind kind, const Goals& goals) : m_battles(std::move(battles))
{
    // This row and the next must come before the erase, as they judge the battles that didn't end
    // too. If 19 of 20 ended, the value is 95 and the row fails.
    Add("battles that start and end", 100 * Mean(&Figures::hasEnded), "%", 100);
    Add("unexpected error lines", Sum([](const Figures& b) { return b.errors.size(); }), "", {}, 0);
    std::erase_if(m_battles, [](const Figures& b) { return !b.hasEnded; });
    AddSoundness();
    // A battle without a hit counts with its whole duration, so a long one fails the row.
    Add("latest first hit", Largest([](const Figures& b) { return b.firstHit.value_or(b.duration); }), "s", {}, 20);
    if (kind == Kind::Duel)
    {
        Add("wins of Agressor against Target", 100 * Mean([](const Figures& b) { return b.winner == b.seed % 2; }), "%",
            60);
        return;
    }
    AddPlayer(goals);
    if (kind == Kind::Career)
        return;
    AddDriving();
    AddFighting();
    AddVariety(kind);
    AddSpeed();
}

void TrialReport::AddPlayer(const Goals& goals)
{
    const double damage = Sum(&Figures::botDamage) + Sum(&Figures::playerDamage);
    // Goals left unset give no bounds, and the row is then only shown.
    Add("wins of the player's side", 100 * Mean([](const Figures& b) { return b.winner == 0; }), "%", goals.leastWins,
        goals.mostWins);
    Add("kills by the player, mean", Mean(&Figures::playerKills), "", goals.leastWrecks);
    Add("battles in which he kills none", 100 * Mean([](const Figures& b) { return b.playerKills == 0; }), "%", {},
        goals.mostWithoutWreck);
    // Compares his mean with that of one bot, botDamage / bots. With 600 for him and 10,000 by 20
    // bots, 600 * 20 / 10,000 makes 120 %.
    Add("his damage, of a bot's", Percent(Mean(&Figures::playerDamage) * Sum(&Figures::bots), Sum(&Figures::botDamage)),
        "%");
    Add("time that the player drives", Percent(Sum(&Figures::playerTime), Sum(&Figures::duration)), "%",
        goals.leastDriving.value_or(50));
    Add("silver that he earns, mean", Mean(&Figures::playerSilver), "");
    Add("battles that cost him silver", Sum([](const Figures& b) { return b.playerSilver < 0; }), "", {}, 0);
    Add("kills in a battle, mean", Mean(&Figures::kills), "");
    Add("damage for a kill", Percent(damage, Sum(&Figures::kills)) / 100, "");
    Add("that, of the victim's health", Percent(damage, Sum(&Figures::victimsHealth)), "%");
    Add("battles that run out of time", 100 * Mean(&Figures::ranOutOfTime), "%");
}

void TrialReport::AddSoundness()
{
    Add("poses that are not a number", Sum(&Figures::badPoses), "", {}, 0);
    // Runs can differ only where a seed was run more than once.
    if (Largest(&Figures::runs) > 1)
        Add("runs of a seed that differ", Sum(&Figures::differingRuns), "", {}, 0);
    Add("mean duration", Mean(&Figures::duration), "s", 120, 300);
    Add("battles of two minutes or more", 100 * Mean([](const Figures& b) { return b.duration >= 120; }), "%");
}

void TrialReport::AddDriving()
{
    constexpr float soon = 5;
    double stuckTime = 0, atCars = 0, longest = 0, cases = 0, lateCases = 0;
    std::map<std::string, double> byState;
    for (const Figures& battle : m_battles)
        for (const Figures::StuckCase& stuck : battle.stuckCases)
        {
            stuckTime += stuck.seconds;
            longest = std::max(longest, double(stuck.seconds));
            atCars += stuck.isAtCar ? stuck.seconds : 0;
            byState[stuck.state] += stuck.seconds;
            ++cases;
            lateCases += stuck.seconds > soon;
        }

    double living = Sum(&Figures::livingTime);
    Add("time stuck", Percent(stuckTime, living), "%", {}, 3);
    Add("of that, at another car", Percent(atCars, stuckTime), "%");
    std::vector<std::string> states;
    for (const auto& [state, seconds] : byState)
        states.push_back(Format("{0} {1:F0} %", state, Percent(seconds, stuckTime)));
    // Pushed directly, since Add takes a number and this value is a text.
    m_rows.push_back({"of that, in each state", Join(states, ", "), "", true});
    // Counting the late cases lets a report without a stuck case hold, at 100 - 0. With 3 late
    // ones of 200 it is 98.5 % and fails.
    Add("stuck cases free within 5 s", 100 - Percent(lateCases, cases), "%", 99);
    Add("longest stuck case", longest, "s", {}, 15);
    Add("time orbiting", Percent(Sum(&Figures::orbitingTime), living), "%", {}, 5);
    Add("time paused", Percent(Sum(&Figures::pausedTime), living), "%", {}, 3);
    Add("failed path queries", Percent(Sum(&Figures::failedPathQueries), Sum(&Figures::pathQueries)), "%", {}, 1);
    Add("mean speed, of top speed", Percent(Sum(&Figures::speedShareTime), living), "%", 60);
    Add("deaths by the map's edge", Percent(Sum(&Figures::edgeDeaths), Sum(&Figures::kills)), "%", {}, 2);
    Add("rescues in a battle", Mean(&Figures::rescues), "", {}, 1);
}

void TrialReport::AddFighting()
{
    std::vector<float> lives;
    for (const Figures& battle : m_battles)
        lives.insert(lives.end(), battle.lives.begin(), battle.lives.end());
    std::ranges::sort(lives);

    // std::ranges::min needs at least one element. Without battles the 0 fails the row, as it does
    // for the median life below.
    Add("kills in a battle, fewest", m_battles.empty() ? 0 : std::ranges::min(m_battles, {}, &Figures::kills).kills, "",
        8);
    Add("bots that hit with a shell", Percent(Sum(&Figures::botsWithHits), Sum(&Figures::bots)), "%", 95);
    Add("damage of a bot in a battle", Percent(Sum(&Figures::botDamage), Sum(&Figures::bots)) / 100, "");
    Add("hits of shots", Percent(Sum(&Figures::hits), Sum(&Figures::shots)), "%", 20, 60);
    // Needs the sorted list. For an even number it takes the upper of the two middle lives, such
    // as index 2 of 4.
    Add("median life", lives.empty() ? 0 : lives[lives.size() / 2], "s", 25, 90);
}

void TrialReport::AddVariety(Kind kind)
{
    constexpr size_t states = 9;   // all but WaitingForStart, which ends when the measuring begins
    constexpr size_t consumables = 3, bonuses = 3;

    // Judges how many different names turned up, not how often. With wanted at 0 there is no
    // threshold and the row holds.
    auto addList = [&](std::string figure, const std::vector<std::string>& texts, size_t wanted) {
        m_rows.push_back({std::move(figure), Join(texts, ", "), wanted > 0 ? Format("{0} kinds", int(wanted)) : "",
            texts.size() >= wanted});
    };
    if (kind == Kind::Team)
    {
        Add("battles with a capture begun", 100 * Mean(&Figures::captureBegun), "%", 50);
        Add("battles with a capture finished", 100 * Mean(&Figures::captureFinished), "%", 10, 60);
    }
    // The scale turns seconds into percent of the living time: for 2,000 s it is 0.05, so 300 s in
    // a state show as 15.0 %.
    addList("states", Totals(m_battles, &Figures::stateTimes, Percent(1, Sum(&Figures::livingTime)), "{0} {1:F1} %"),
        kind == Kind::Team ? states : 0);
    addList("consumables used", Totals(m_battles, &Figures::consumablesUsed, 1, "item {0}: {1}"), consumables);
    addList("bonuses taken", Totals(m_battles, &Figures::bonusesTaken, 1, "{0} {1}"), bonuses);
}

/// Only shown: these depend on the machine and the build.
void TrialReport::AddSpeed()
{
    // At least one step, so that an empty report doesn't divide by zero. If a step were 0.02 s,
    // 300 s of battle would be 15,000 steps, and 0.3 s of thinking would give 20 us for each.
    double steps = std::max(Sum(&Figures::duration) / Clock::FixedStep(), 1.0);
    Add("thinking in a physics step", 1e6 * Sum(&Figures::thinkingCpu) / steps, "us");
    Add("longest thinking in a frame", 1e3 * Largest([](const Figures& b) { return b.LongestThinking().cpu; }), "ms");
    if (Largest(&Figures::runs) > 1)
        Add("longest reading in a single run", 1e3 * Largest(&Figures::longestReading), "ms");
    Add("speed on one core", Percent(Sum(&Figures::duration), Sum(&Figures::battleCpu)) / 100, "times real time");
}

void TrialReport::Add(
    std::string figure, double value, const std::string& unit, std::optional<double> least, std::optional<double> most)
{
    std::string threshold = least && most ? Format("{0} to {1}", *least, *most)
        : least                           ? Format("at least {0}", *least)
        : most                            ? Format("at most {0}", *most)
                                          : "";
    // A missing bound is replaced by the value itself, which makes its comparison true. A value
    // equal to a bound holds; one that is not a number fails even without bounds.
    m_rows.push_back({std::move(figure), Format("{0:0.##} {1}", value, unit), threshold,
        value >= least.value_or(value) && value <= most.value_or(value)});
}

std::string TrialReport::Table() const
{
    std::string table;
    // A row without a threshold gets no mark, so ok and FAIL stand only beside judged figures.
    for (const Row& row : m_rows)
        table += Format("{0,-4} {1,-33} {2,-13} {3}\n",
            row.threshold.empty() ? ""
                : row.holds       ? "ok"
                                  : "FAIL",
            row.figure, row.threshold, row.value);
    return table;
}
}
