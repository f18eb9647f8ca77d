#pragma once

#include "game/bots/consumables/BotChooserShell.h"
#include "game/interfaces/bots/IBotChooserConsumables.h"

// The ways to equip a bot. A battle binds one of them.

namespace KV
{
class ILocalization;
}

namespace KV::Bot::Consumables
{
using TypeCount = engine::OrderedMap<ConsumableSlotType, int>;
using ConsumableList = std::vector<engine::Ref<IConsumable>>;

/// Base of the choosers that fill each slot type with items that the bot's vehicle can carry. The shells come first.
class BotChooserConsumablesBySlot : public engine::Object, public virtual IBotChooserConsumables
{
public:
    ConsumableList Choose(BotController& bot, const TypeCount& typeCount) override;
    static bool CanUseUnitConsumable(const IConsumableEntity& consumable, int unitId);

protected:
    virtual std::vector<int> ChooseForSlot(ConsumableSlotType slot, int count, int unitId) = 0;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<ILocalization> m_localization;

private:
    engine::Injected<BotChooserShell> m_chooserShell;
};

/// Draws by the game server's weights. Items without a weight are never chosen.
class BotChooserConsumablesByWeights final : public BotChooserConsumablesBySlot
{
public:
    /// For wheels and visual modules the result may hold the id of "no item".
    std::vector<int> ChooseConsumablesByWeights(ConsumableSlotType slot, int count, int unitId) const;
    static std::vector<int> IdConsumablesForChoise(
        const std::vector<engine::Ref<IConsumableEntity>>& consumables, int unitId);
    /// Logs the candidates with their weights.
    void ViewConsumablesTest(
        const BotController& bot, const std::vector<engine::Ref<IConsumableEntity>>& consumables) const;

private:
    std::vector<int> ChooseForSlot(ConsumableSlotType slot, int count, int unitId) override
    {
        return ChooseConsumablesByWeights(slot, count, unitId);
    }

    engine::Injected<WeightsOfChoiceConsumables> m_weights;
};

/// Walks the items of a slot type from a random start and takes those that an ordinary player could buy.
class BotChooserConsumablesRandom final : public BotChooserConsumablesBySlot
{
public:
    std::vector<int> ChooseConsumablesByParams(ConsumableSlotType slot, int count, int unitId) const;

private:
    std::vector<int> ChooseForSlot(ConsumableSlotType slot, int count, int unitId) override
    {
        return ChooseConsumablesByParams(slot, count, unitId);
    }
};

/// Gives every bot the items of a fixed list, as far as their slot types are asked for.
class BotChooserConsumablesTest final : public engine::Object, public virtual IBotChooserConsumables
{
public:
    /// Only the first seven ids count.
    explicit BotChooserConsumablesTest(std::vector<int> giveBotsConsumables);

    ConsumableList Choose(BotController& bot, const TypeCount& typeCount) override;

private:
    std::vector<int> m_giveConsumables;
    engine::Injected<IMainData> m_mainData;
};

/// Gives one shell, whatever is asked for.
class BotChooserConsumablesTutor final : public engine::Object, public virtual IBotChooserConsumables
{
public:
    ConsumableList Choose(BotController& bot, const TypeCount& typeCount) override { return m_chooserShell->Choose(1); }

private:
    engine::Injected<BotChooserShell> m_chooserShell;
};
}
