#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class IMainData;
enum class ConsumableSlotType : int;
}

namespace KV::Bot::Consumables
{
/// The game server's weights for the consumables that bots take into battle.
class WeightsOfChoiceConsumables final : public engine::Object
{
public:
    static constexpr int DEFAULT_CONSUMABLE_ID = -787;   // the choice "no item"
    static constexpr int DEFAULT_CONSUMABLE_WEIGHT = 100;

    /// Ids that the game doesn't know are left out.
    WeightsOfChoiceConsumables(const IMainData& mainData, const engine::OrderedMap<int, int>& weights);

    int GetFor(int consumableId) const;
    /// Without a list it sums the whole table. The slot type None stands for any.
    int Sum(const std::optional<std::vector<int>>& consumables, ConsumableSlotType slot) const;
    /// None when no id of the list has a weight.
    std::optional<int> GetRandom(const std::vector<int>& fromConsumables) const;
    /// Draws up to `count` different ids.
    std::vector<int> Draw(std::vector<int> candidates, int count) const;
    void PrintWeightsForDebug() const;

private:
    engine::OrderedMap<int, int> m_weights;
    engine::OrderedMap<int, ConsumableSlotType> m_slotTypes;
};
}
