/*
 * Reports no active battle tasks.
 */
#pragma once

#include "game/interfaces/battle/IBattleTasksManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInBattleTasksManager final : public StandIn<IBattleTasksManager>
{
public:
    /* Returned by reference, so the list comes from None and not from a temporary. */
    const std::vector<engine::Ref<IBattleTask>>& ActiveTasks() const override
    {
        return None<std::vector<engine::Ref<IBattleTask>>>();
    }
};
}
