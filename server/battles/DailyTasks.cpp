/*
 * Adds what one battle has contributed to each open task of the player. The task's action selects
 * a measure from the battle's totals, and its condition decides whether an unfinished result is
 * kept. The totals should be complete by then, and a second call for the same battle would add
 * them again.
 */
#include "server/battles/DailyTasks.h"

#include "game/interfaces/progression/TaskCondition.h"

using namespace engine;
using KV::TaskAction;

namespace server
{

namespace
{

double ProgressIn(const BattleTotals& battle, TaskAction action, bool isVictory)
{
    switch (action)
    {
    case TaskAction::Play:
        return battle.IsPlayed();
    case TaskAction::Win:
        return isVictory && battle.IsPlayed();
    case TaskAction::WinNotDie:
        return isVictory && battle.IsPlayed() && !battle.HasDied();
    case TaskAction::WinCapture:
        // Captured points are worth nothing here without a victory.
        return isVictory ? battle.Count(action) : 0;
    case TaskAction::Move:
        return std::floor(battle.Distance());
    default:
        return battle.Count(action);
    }
}

}

void AdvanceDailyTasks(Player& player, const BattleTotals& battle, bool isVictory)
{
    for (auto& [slot, task] : player.Change("DailyTasks").At("tasks").Members())
    {
        double amount = task["amount"].Number();
        double progress = task["progress"].Number();
        if (task["isRewardReceived"].Bool() || progress >= amount)
            continue;

        // An action that can't be parsed acts as Play.
        TaskAction action = Parse<TaskAction>(task["action"].Text()).value_or(TaskAction::Play);
        // Cut at the amount, so that progress never exceeds the goal.
        progress = std::min(progress + ProgressIn(battle, action, isVictory), amount);
        bool isForOneBattle = task["condition"].Text() == NameOf(KV::TaskCondition::OneBattle);
        // A task for one battle starts again unless this battle completes it. With an amount of 5,
        // 3 kills are stored as 0, while 5 kills are stored as 5. Under another condition the 3
        // would stay and 2 more would do later.
        task.Set("progress", isForOneBattle && progress < amount ? 0 : progress);
    }
}

}
