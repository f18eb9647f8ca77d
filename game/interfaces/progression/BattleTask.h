/*
 * Counts one battle's progress toward a daily task. The counter is separate from the task's own,
 * so the ITask stays as the server gave it while events and distance are fed in through the two
 * update methods.
 */
#pragma once

#include "game/interfaces/progression/IBattleTask.h"

namespace KV
{
class BattleTask final : public engine::Object, public virtual IBattleTask
{
public:
    static engine::Ref<BattleTask> Create(engine::Ref<ITask> task);

    engine::Ref<ITask> Task() const override { return m_task; }
    engine::Ref<Clamper> Progress() const override { return m_progress; }
    // The enum needs its KV:: prefix here because the method of the same name hides it inside the
    // class.
    KV::Status Status() const override { return m_status; }
    BattleEventType EventType() const override { return m_eventType; }

    bool UpdateProgress(const IBattleEvent& item, const IUnitBattle& unit) override;
    bool UpdateMove(float odometr) override;

private:
    int StepOf(const IBattleEvent& item, const IUnitBattle& unit) const;

    engine::Ref<ITask> m_task;
    engine::Ref<Clamper> m_progress;   // its own copy
    KV::Status m_status = {};
    BattleEventType m_eventType = {};
};
}
