/*
 * Turns the model's entries into condition objects and lists them for each consumable. Entries
 * with the same key share one object, whichever consumables they belong to.
 */
#include "game/bots/conditions/BotConsumablesConditionsFromModel.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/bots/conditions/TacticalExpressionParams.h"

using namespace engine;

namespace KV::Bot::Conditions
{
BotConsumablesConditionsFromModel::BotConsumablesConditionsFromModel(
    BotsCondition::Factory& conditionFactory, const Factories& factories, const Model& model)
{
    auto conditionFor = [&](const TacticalExpressions::TacticalExpressionModel& entry) -> Ref<BotsCondition> {
        if (Ref<BotsCondition> shared = m_conditions.Get(entry.Key()))
            return shared;
        auto factory = std::ranges::find(factories, entry.Type, [](const auto& each) { return each->Type(); });
        if (factory == factories.end())
        {
            // An entry of an unknown type yields none and is left out of its item's list. Nothing
            // is stored under its key, so the message comes again if the key is met again.
            Log::Error("Клиент не поддерживает тип условия " + entry.Type);
            return {};
        }
        Ref<BotsCondition> condition = m_conditions[entry.Key()] = conditionFactory.Create();
        condition->SetExpression((*factory)->Create({entry.Operator, entry.Value}));
        return condition;
    };

    for (const auto& [consumableId, entries] : model)
    {
        Consumables::ConsumableConditions conditions{consumableId};
        for (const auto& entry : entries)
            if (Ref<BotsCondition> condition = conditionFor(entry))
                conditions.Conditions.push_back(condition);
        // An item is stored even when none of its entries gave a condition; its list is then
        // empty.
        m_consumablesConditions.Set(consumableId, std::move(conditions));
    }
}

// Logs each shared condition once with its id, then the condition names under each item, where a
// shared one can appear several times.
void BotConsumablesConditionsFromModel::PrintDebug() const
{
    std::string conditions;
    for (const auto& [key, condition] : m_conditions)
        conditions += Format("{0} {1}\n", condition->Name(), condition->ID());
    Log::Error(conditions);

    std::string consumables;
    for (const auto& [id, consumable] : m_consumablesConditions)
    {
        consumables += Format("{0}: ", id);
        for (const Ref<BotsCondition>& condition : consumable.Conditions)
            consumables += condition->Name() + "; ";
        consumables += "\n";
    }
    Log::Error(consumables);
}
}
