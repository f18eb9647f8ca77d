/*
 * Keeps a weight and a slot type per consumable and draws random ids in proportion to the weights.
 * The constructor fills both tables with the same ids, so an id with a weight also has a slot
 * type. Draw calls GetRandom once per pick, and that sums the remaining candidates anew each time.
 */
#include "game/bots/consumables/WeightsOfChoiceConsumables.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"

using namespace engine;

namespace KV::Bot::Consumables
{
WeightsOfChoiceConsumables::WeightsOfChoiceConsumables(const IMainData& mainData, const OrderedMap<int, int>& weights)
{
    // At this cap about 2,147 entries still fit into one sum. Negative weights become 0.
    constexpr int heaviest = 1'000'000;   // keeps the sums within an int
    for (const auto& [id, weight] : weights)
        if (Ref<IConsumableEntity> consumable = mainData.GetConsumableByID(id))
        {
            m_weights.Set(id, Limit(weight, 0, heaviest));
            m_slotTypes.Set(id, consumable->SlotType());
        }
}

int WeightsOfChoiceConsumables::GetFor(int consumableId) const
{
    return consumableId == DEFAULT_CONSUMABLE_ID ? DEFAULT_CONSUMABLE_WEIGHT : m_weights.Get(consumableId);
}

int WeightsOfChoiceConsumables::Sum(const std::optional<std::vector<int>>& consumables, ConsumableSlotType slot) const
{
    int sum = 0;
    for (int id : consumables ? *consumables : m_weights.Keys())
        if (slot == ConsumableSlotType::None || m_slotTypes.Get(id) == slot)
            sum += GetFor(id);
    return sum;
}

std::optional<int> WeightsOfChoiceConsumables::GetRandom(const std::vector<int>& fromConsumables) const
{
    // With weights 30 and 70, a draw of 30 leaves 0 and picks the first id, while 31 leaves 1 and
    // picks the second. Starting at 1 keeps an id of weight 0 from being picked.
    int drawn = Random::Global().Range(1, Sum(fromConsumables, ConsumableSlotType::None) + 1);
    for (int id : fromConsumables)
    {
        drawn -= GetFor(id);
        if (drawn <= 0)
            return id;
    }
    return std::nullopt;
}

std::vector<int> WeightsOfChoiceConsumables::Draw(std::vector<int> candidates, int count) const
{
    std::vector<int> chosen;
    for (int i = 0; i < count; ++i)
        if (std::optional<int> id = GetRandom(candidates))
        {
            chosen.push_back(*id);
            // Without this an id could be chosen twice. Once the candidates run out, the remaining
            // rounds add nothing.
            std::erase(candidates, *id);
        }
    return chosen;
}

void WeightsOfChoiceConsumables::PrintWeightsForDebug() const
{
    std::string text;
    for (const auto& [id, weight] : m_weights)
        text += Format("consumable: {0}; weight {1}; \n", id, weight);
    Log::Error(text);
}
}
