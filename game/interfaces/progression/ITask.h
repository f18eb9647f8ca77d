#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Clamper;
class CurrencyValue;
enum class Difficulty : int;
enum class Status : int;
enum class TaskAction : int;
enum class TaskCondition : int;

/// A daily task. Only the game server changes it; a battle counts in an IBattleTask.
class ITask
{
public:
    virtual ~ITask() = default;

    virtual int Slot() const = 0;   // its place in the list of tasks
    virtual std::string Name() const = 0;   // text keys
    virtual const std::vector<std::string>& Descriptions() const = 0;
    virtual TaskAction Action() const = 0;
    virtual TaskCondition Condition() const = 0;
    virtual KV::Difficulty Difficulty() const = 0;
    virtual std::string Icon() const = 0;
    virtual engine::Ref<Clamper> Progress() const = 0;
    virtual KV::Status Status() const = 0;
    virtual const std::vector<engine::Ref<CurrencyValue>>& Rewards() const = 0;
    virtual engine::Ref<CurrencyValue> ReplacePrice() const = 0;   // while it is in progress
    virtual engine::Ref<CurrencyValue> RefreshPrice() const = 0;   // once its reward was taken
};
}
