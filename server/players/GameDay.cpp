/*
 * Runs a player's game day: draws his tasks, pays the finished ones, counts his days in a row and
 * picks the daily bonus. Renew is the main path. Once IsOver finds that the day has ended, it
 * updates the streak and the bonus, pays the finished tasks and lets Begin write the new day.
 * Begin has to come last, since it overwrites the old tasks. Each task drawn from the rules passes
 * through Priced, so it already holds the cost of replacing it.
 */
#include "server/players/GameDay.h"

#include "game/interfaces/data/GameMode.h"
#include "game/interfaces/progression/Difficulty.h"
#include "game/interfaces/progression/TaskAction.h"
#include "server/books/Time.h"

using namespace engine;

namespace server
{

namespace
{

/// Only the team mode has bases to capture.
bool CanBeDone(const Books& books, const Json& task)
{
    // A task with another action passes at once. A capture task needs the team mode switched on in
    // the options.
    return task["action"].Text() != NameOf(KV::TaskAction::WinCapture) ||
        books.Content.Options["GameData"]["gameModes"][NameOf(KV::GameMode::Team)].Bool();
}

std::vector<Json> TasksFor(const Books& books, const std::string& difficulty)
{
    std::vector<Json> suitable;
    std::ranges::copy_if(books.Content.Rules["dailyTasks"].Items(), std::back_inserter(suitable),
        [&](const Json& task) { return task["difficulty"].Text() == difficulty && CanBeDone(books, task); });
    // AnyOf relies on a list that isn't empty: with none, size() - 1 would wrap round to the
    // largest size_t.
    if (suitable.empty())
        throw std::runtime_error("\"dailyTasks\" in rules.json has none of the difficulty " + difficulty);
    return suitable;
}

Json AnyOf(Books& books, const std::vector<Json>& tasks)
{
    // The distribution includes both ends, so three tasks give an index of 0, 1 or 2.
    return GameDay::Priced(books, tasks.at(std::uniform_int_distribution<size_t>(0, tasks.size() - 1)(books.Random)));
}

/// The old day's tasks vanish, so nobody should have to take their rewards in time.
void PayFinishedTasks(Player& player, int64_t day)
{
    // Summed by currency, so two tasks that pay 100 and 200 silver are told as one amount of 300.
    std::map<KV::CurrencyType, int64_t> sums;
    // PayTask returns true only for what it pays now, so a reward taken earlier is neither paid
    // again nor listed.
    for (auto& [slot, task] : player.Change("DailyTasks").At("tasks").Members())
        if (GameDay::PayTask(player, task))
            for (const auto& [place, reward] : std::as_const(task)["reward"]["prices"].Members())
                sums[Amount(reward).Currency] += Amount(reward).Value;
    if (sums.empty())
        return;
    Json amounts = Json::List();
    for (const auto& [currency, sum] : sums)
        amounts.Add(Amount(currency, sum).ToJson());
    // The id is the negated number of the day that ended, so day 20000 gives -20000.
    player.Edit("OwnNotifications")
        .Add(Json::Object({{"id", -int(day)}, {"header", "UI_Mail_Tasks_Title"}, {"text", "UI_Mail_Tasks_Text"},
            {"amounts", std::move(amounts)}, {"buttons", Json::List({Json::Object({{"button", "OK"}})})}}));
}

Json DrawTasks(Books& books)
{
    Json tasks = Json::Object();
    // Count() is read before the task is added, so the keys run "0", "1", "2" in the order of the
    // difficulties.
    for (auto difficulty : Members<KV::Difficulty>())
        tasks.Set(std::to_string(tasks.Count()), GameDay::DrawTask(books, NameOf(difficulty)));
    return Json::Object({{"freeReplaces", books.Content.Options["DailyTasks"]["freeReplaces"]}, {"tasks", tasks}});
}

}

Json GameDay::DrawTask(Books& books, const std::string& difficulty)
{
    return AnyOf(books, TasksFor(books, difficulty));
}

Json GameDay::DrawOtherTask(Books& books, const Json& task)
{
    const std::vector<Json> suitable = TasksFor(books, task["difficulty"].Text());
    std::vector<Json> others;
    std::ranges::copy_if(suitable, std::back_inserter(others), [&](const Json& other) {
        // Tasks count as the same when both action and condition match, even if their amounts or
        // rewards differ.
        return other["action"] != task["action"] || other["condition"] != task["condition"];
    });
    return AnyOf(books, others.empty() ? suitable : others);
}

Json GameDay::Priced(const Books& books, Json task)
{
    // The difficulty's enum value is the index into "newTaskGold", so that list must follow the
    // enum's order. at() throws when it is too short.
    const auto difficulty = size_t(Parse<KV::Difficulty>(task["difficulty"].Text()).value());
    const Amount price(KV::CurrencyType::Gold, books.Content.Rules["newTaskGold"].Items().at(difficulty).Whole());
    for (const char* key : {"replaceActivePrice", "replaceFinishedPrice"})
        task.At("reward").Set(key, price.ToJson());
    return task;
}

void GameDay::Begin(Books& books, Player& player)
{
    player.Change("DailyTasks") = DrawTasks(books);
    // Player::EarnsDouble looks a vehicle up in this list.
    Json& doubleExperience = player.Change("DoubleExpTavro") = Json::List();
    for (int vehicle : player.OwnVehicles())
        doubleExperience.Add(vehicle);
    player.Take("AdRewardsTaken") = 0;
    player.Change("NextDayServerTime") = books.Calendar.EndOfDay(books.Now);
}

int64_t GameDay::EndOf(const Books& books, const Player& player)
{
    return books.Calendar.ActualEnd(player["NextDayServerTime"].Whole());
}

bool GameDay::IsOver(const Books& books, const Player& player)
{
    const int64_t end = EndOf(books, player), latest = books.Calendar.EndOfDay(books.Now) + Day;
    return end <= books.Now || end > latest;   // if an older server's clock was ahead
}

bool GameDay::Renew(Books& books, Player& player)
{
    if (!IsOver(books, player))
        return false;

    // Read before Begin replaces it, because both the streak and the payment below need the old
    // end.
    const int64_t lastDayEnded = EndOf(books, player);
    // Whoever comes back less than a day after the last one ended keeps his streak. After a longer
    // gap it starts again at 1.
    bool cameYesterday = books.Now < lastDayEnded + Day;
    player.Change("DaysInARow") = cameYesterday ? player["DaysInARow"].Int() + 1 : 1;
    if (player["DailyBonusIsObtained"].Bool())   // the last one may still be on the screen, so it is taken first
    {
        // Uses the streak that was just updated. A bonus that wasn't taken keeps its index.
        player.Edit("DailyBonusIndex") = IndexOfBonus(books, player);
        player.Change("DailyBonusIsObtained") = false;
    }
    PayFinishedTasks(player, lastDayEnded / Day);
    Begin(books, player);
    return true;
}

int GameDay::IndexOfBonus(const Books& books, const Player& player)
{
    // At least 1, or an empty list would mean a division by zero below.
    const int bonuses = std::max(int(books.Content.Options["DailyBonus"].Count()), 1);
    // The streak counts from 1, the index from 0, and the list repeats: with 7 bonuses day 7 gives
    // 6, and day 8 gives 0 again.
    return (player["DaysInARow"].Int() - 1) % bonuses;
}

const Json& GameDay::BonusOf(const Json& day, const Player& player)
{
    const Json* afterResearch = player["HadResearchedAll"].Bool() ? day.Find("afterResearch") : nullptr;
    return afterResearch ? *afterResearch : day["price"];
}

bool GameDay::PayTask(Player& player, Json& task)
{
    const Json& state = task;
    if (state["isRewardReceived"].Bool() || state["progress"].Number() < state["amount"].Number())
        return false;
    for (const auto& [place, price] : state["reward"]["prices"].Members())
        player.Earn(Amount(price));
    // This mark makes a second call return false, so the reward is paid once.
    task.Set("isRewardReceived", true);
    return true;
}

}
