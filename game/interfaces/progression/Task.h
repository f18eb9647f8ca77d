/*
 * Holds one daily task, which Create builds from its slot and a JSON record. There are no setters.
 * Progress() hands out the task's own counter rather than a copy, so counting during a battle has
 * to work on a copy, as BattleTask does.
 */
#pragma once

#include "game/interfaces/progression/ITask.h"

namespace engine
{
class Json;
}

namespace KV::Tasks
{
class Task final : public engine::Object, public virtual ITask
{
public:
    static engine::Ref<Task> Create(int slot, const engine::Json& data);

    int Slot() const override { return m_slot; }
    std::string Name() const override { return m_name; }
    /* Returned by reference, so the list is valid only while the task lives; the same goes for
       Rewards(). */
    const std::vector<std::string>& Descriptions() const override { return m_descriptions; }
    TaskAction Action() const override { return m_action; }
    TaskCondition Condition() const override { return m_condition; }
    KV::Difficulty Difficulty() const override { return m_difficulty; }
    std::string Icon() const override;
    engine::Ref<Clamper> Progress() const override { return m_progress; }
    KV::Status Status() const override { return m_status; }
    const std::vector<engine::Ref<CurrencyValue>>& Rewards() const override { return m_rewards; }
    engine::Ref<CurrencyValue> ReplacePrice() const override { return m_replacePrice; }
    engine::Ref<CurrencyValue> RefreshPrice() const override { return m_refreshPrice; }

private:
    int m_slot = -1;
    std::string m_name;
    std::vector<std::string> m_descriptions;
    /* Empty braces give the value 0, which means Play here and AnyBattles and Easy in the next two
       fields. */
    TaskAction m_action = {};
    TaskCondition m_condition = {};
    KV::Difficulty m_difficulty = {};
    engine::Ref<Clamper> m_progress;
    KV::Status m_status = {};
    std::vector<engine::Ref<CurrencyValue>> m_rewards;
    engine::Ref<CurrencyValue> m_replacePrice;
    engine::Ref<CurrencyValue> m_refreshPrice;
};
}
