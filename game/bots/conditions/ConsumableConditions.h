#pragma once

#include "game/bots/conditions/BotsCondition.h"

namespace KV::Bot::Consumables
{
/// The conditions that must all hold before a bot uses one consumable. Consumables share equal conditions.
struct ConsumableConditions
{
    int ConsumableID = 0;
    std::vector<engine::Ref<Bot::Conditions::BotsCondition>> Conditions;

    /// `statuses` are by condition id; one that is missing counts as false.
    bool CanUse(const engine::OrderedMap<int, bool>& statuses) const
    {
        return std::ranges::all_of(Conditions, [&](const auto& condition) { return statuses.Get(condition->ID()); });
    }
};

using ConditionsByConsumable = engine::OrderedMap<int, ConsumableConditions>;
}
