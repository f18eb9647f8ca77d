#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Clamper;
class IBattleEvent;
class ITask;
class IUnitBattle;
enum class BattleEventType : int;
enum class Status : int;

/// Counts the progress of a daily task during one battle.
class IBattleTask
{
public:
    virtual ~IBattleTask() = default;

    virtual engine::Ref<ITask> Task() const = 0;
    virtual engine::Ref<Clamper> Progress() const = 0;
    virtual KV::Status Status() const = 0;
    virtual BattleEventType EventType() const = 0;

    virtual bool UpdateProgress(const IBattleEvent& item, const IUnitBattle& unit) = 0;   // true when it has changed
    virtual bool UpdateMove(float odometr) = 0;   // true when it is reached
};
}
