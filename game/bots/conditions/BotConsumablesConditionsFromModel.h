/*
 * Keeps the bot conditions made from the server's model in two forms. The flat list serves callers
 * that work through the conditions themselves, and the table by consumable has the type that
 * UseConsumableBotEvent takes to decide what a bot may use.
 */
#pragma once

#include "game/bots/conditions/ConsumableConditions.h"
#include "game/interfaces/bots/ITacticalExpressionByUnitFactory.h"
#include "game/interfaces/bots/TacticalExpressionModel.h"

namespace KV::Bot::Conditions
{
/// Builds the condition objects from the game server's table of when bots use each consumable.
class BotConsumablesConditionsFromModel final : public engine::Object
{
public:
    using Factories = std::vector<engine::Ref<TacticalExpressions::ITacticalExpressionByUnitFactory>>;
    using Model = engine::OrderedMap<int, std::vector<TacticalExpressions::TacticalExpressionModel>>;

    BotConsumablesConditionsFromModel(
        BotsCondition::Factory& conditionFactory, const Factories& factories, const Model& model);

    std::vector<engine::Ref<BotsCondition>> GetConditions() const { return m_conditions.Values(); }
    // The reference points into this object, so a holder that may outlive it needs its own copy.
    const Consumables::ConditionsByConsumable& GetConsumableConditions() const { return m_consumablesConditions; }
    void PrintDebug() const;

private:
    engine::OrderedMap<std::string, engine::Ref<BotsCondition>> m_conditions;   // by the model's key
    Consumables::ConditionsByConsumable m_consumablesConditions;
};
}
