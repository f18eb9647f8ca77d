/*
 * Builds a daily task from the server's data and gives it the text keys and icon that the screens
 * show. Create reads the action first, because name and description are derived from it, and the
 * progress before the status, which depends on it. Icon maps the action to a sprite name on each
 * call.
 */
#include "game/interfaces/progression/Task.h"

#include "game/core/json/JsonPrefs.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/Difficulty.h"
#include "game/interfaces/progression/TaskAction.h"
#include "game/interfaces/progression/TaskCondition.h"

using namespace engine;

namespace KV::Tasks
{
Ref<Task> Task::Create(int slot, const Json& data)
{
    JsonPrefs prefs(data);
    Ref<Task> task = New<Task>();
    task->m_slot = slot;
    task->m_action = prefs.Value("action", TaskAction::Play);
    task->m_condition = prefs.Value("condition", TaskCondition::AnyBattles);
    task->m_difficulty = prefs.Value("difficulty", KV::Difficulty::Easy);
    task->m_progress = New<Clamper>(0.f, prefs.Value("progress", 0.f), prefs.Value("amount", 0.f));

    std::string action = NameOf(task->m_action);
    // The action's name becomes part of the localization keys, so renaming a TaskAction value
    // breaks the link to its texts.
    task->m_name = "UI_Task_" + action;
    task->m_descriptions = {"UI_Task_Condition_" + action};
    // The extra line goes after the action's own description, which therefore stays first.
    if (task->m_condition == TaskCondition::OneBattle)
        task->m_descriptions.push_back("UI_Task_Condition_OneBattle");

    task->m_replacePrice = prefs.Price("reward/replaceActivePrice");
    task->m_refreshPrice = prefs.Price("reward/replaceFinishedPrice");
    // The member names serve only to build the path to each price, so there is one reward for each
    // entry, whatever its name.
    for (const auto& [name, price] : prefs.Value("reward/prices").Members())
        task->m_rewards.push_back(prefs.Price("reward/prices/" + name));

    // A received reward outranks the progress. When the flag is false, 3 of 5 gives InProgress and
    // 5 of 5 gives Completed; when the flag is absent, the default makes the task Awarded.
    task->m_status = prefs.Value("isRewardReceived", true) ? KV::Status::Awarded
        : task->m_progress->Peaked()                       ? KV::Status::Completed
                                                           : KV::Status::InProgress;
    return task;
}

std::string Task::Icon() const
{
    switch (m_action)
    {
    case TaskAction::Play:
        return "06_Mercsenary";
    case TaskAction::Win:
    case TaskAction::WinNotDie:
        return "07_Warhound";
    case TaskAction::WinCapture:
        return "10_Flagbearer";
    case TaskAction::Move:
        return "04_Gipsy_Danger";
    case TaskAction::ShootGold:
    case TaskAction::ShootSilver:
    case TaskAction::HitGold:
    case TaskAction::HitSilver:
        return "09_Hawkeye";
    case TaskAction::Kill:
        return "01_Striker";
    case TaskAction::DebuffEnemy:
        return "08_Inquisitor";
    case TaskAction::UseConsumable:
        return "02_Mechanic";
    case TaskAction::Reveal:
        return "Objective_11";
    default:
        return "Objective_00";
    }
}
}
