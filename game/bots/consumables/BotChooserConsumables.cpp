/*
 * Chooses the consumables that a bot takes into battle. The by-slot base walks a table of slot
 * types and counts, gets shells from BotChooserShell and asks its subclass for the ids of the
 * other slots, either drawn by weight or taken from a random start. It then turns the ids into
 * working consumables. The test chooser skips this path and hands out its fixed list.
 */
#include "game/bots/consumables/BotChooserConsumables.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/ILocalization.h"

using namespace engine;

namespace KV::Bot::Consumables
{
ConsumableList BotChooserConsumablesBySlot::Choose(BotController& bot, const TypeCount& typeCount)
{
    using Slot = ConsumableSlotType;
    // Stands in when the caller asks for nothing in particular: three consumables, three pieces of
    // equipment and one kind of ammunition.
    const TypeCount usual = {{Slot::Consumables, 3}, {Slot::Equipment, 3}, {Slot::Ammunition, 1}};
    const TypeCount& table = typeCount.IsEmpty() ? usual : typeCount;

    // Shells are taken out of the loop so that they lead the list wherever the table has them. A
    // table without ammunition gives none.
    ConsumableList chosen =
        table.Has(Slot::Ammunition) ? m_chooserShell->Choose(table.At(Slot::Ammunition)) : ConsumableList();
    // The default id stands for an empty slot and is dropped before the lookup, so the list can be
    // shorter than the counts add up to.
    for (const auto& [slot, count] : table)
        if (slot != Slot::Ammunition)
            for (int id : ChooseForSlot(slot, count, bot.SelectedUnit()))
                if (id != WeightsOfChoiceConsumables::DEFAULT_CONSUMABLE_ID)
                    chosen.push_back(m_mainData->GetConsumableByID(id)->GetWorkConsumable());
    return chosen;
}

// Null units are passed over, and an item that lists no units fits no vehicle.
bool BotChooserConsumablesBySlot::CanUseUnitConsumable(const IConsumableEntity& consumable, int unitId)
{
    return std::ranges::any_of(
        consumable.Units(), [&](const Ref<UnitsDB::Unit>& unit) { return unit && unit->Id() == unitId; });
}

std::vector<int> BotChooserConsumablesByWeights::ChooseConsumablesByWeights(
    ConsumableSlotType slot, int count, int unitId) const
{
    // If the slot's weights add up to zero, there is nothing to draw from and the slot stays
    // empty.
    if (m_weights->Sum(std::nullopt, slot) == 0)
        return {};
    std::vector<int> candidates = IdConsumablesForChoise(m_mainData->GetConsumablesBySlotType(slot, false), unitId);
    // Added after the vehicle filter, which works on real items only. It lets the draw leave these
    // two slot types without an item.
    if (slot == ConsumableSlotType::Wheels || slot == ConsumableSlotType::VisualModules)
        candidates.push_back(WeightsOfChoiceConsumables::DEFAULT_CONSUMABLE_ID);
    return m_weights->Draw(candidates, count);
}

// Keeps the order of the given items.
std::vector<int> BotChooserConsumablesByWeights::IdConsumablesForChoise(
    const std::vector<Ref<IConsumableEntity>>& consumables, int unitId)
{
    std::vector<int> ids;
    for (const Ref<IConsumableEntity>& consumable : consumables)
        if (CanUseUnitConsumable(*consumable, unitId))
            ids.push_back(consumable->ID());
    return ids;
}

void BotChooserConsumablesByWeights::ViewConsumablesTest(
    const BotController& bot, const std::vector<Ref<IConsumableEntity>>& consumables) const
{
    std::vector<int> ids;
    std::string details;
    for (const Ref<IConsumableEntity>& consumable : consumables)
    {
        std::vector<int> units;
        for (const Ref<UnitsDB::Unit>& unit : consumable->Units())
            units.push_back(unit->Id());
        ids.push_back(consumable->ID());
        details += Format("{0} {1}: {2}; weight {3}; units {4}\n", consumable->ID(),
            m_localization->Localize(consumable->Name()), m_localization->Localize(consumable->Description()),
            m_weights->GetFor(consumable->ID()), units);
    }
    // Everything goes out in one call, so a bot's candidates stay together in the log.
    Log::Error(Format("{0} ({1}): {2}\n", bot.Name(), bot.ID(), ids) + details);
}

std::vector<int> BotChooserConsumablesRandom::ChooseConsumablesByParams(
    ConsumableSlotType slot, int count, int unitId) const
{
    std::vector<Ref<IConsumableEntity>> items = m_mainData->GetConsumablesBySlotType(slot, false);
    // Turning the list keeps its cyclic order: four items with start 2 are walked as 2, 3, 0, 1.
    // Items chosen together therefore tend to be neighbours in the data.
    std::ranges::rotate(items, items.begin() + Random::Global().Range(0, int(items.size())));

    // The slot table caps the request: asking for 3 where it has 2 gives at most 2.
    int wanted = std::min(count, m_mainData->Slots().Count(slot));
    std::vector<int> ids;
    for (const Ref<IConsumableEntity>& item : items)
    {
        // A name that comes back from localization unchanged marks an item as not on sale, just
        // like the VIP and hidden flags.
        bool isOnSale = m_localization->Localize(item->Name()) != item->Name() && !item->IsVip() && !item->IsHidden();
        if (std::ssize(ids) < wanted && isOnSale && CanUseUnitConsumable(*item, unitId))
            ids.push_back(item->ID());
    }
    return ids;
}

BotChooserConsumablesTest::BotChooserConsumablesTest(std::vector<int> giveBotsConsumables)
    : m_giveConsumables(std::move(giveBotsConsumables))
{
    constexpr size_t maxConsumables = 7;
    // The minimum keeps resize from growing the list: ten ids become seven, but three stay three
    // instead of being padded with zeros.
    m_giveConsumables.resize(std::min(m_giveConsumables.size(), maxConsumables));
}

// The result follows the order of the slot types asked for and, within each, that of the fixed
// list. Unknown ids are skipped, and an id listed twice is given twice. An empty table gives
// nothing, as there is no usual table here, and whether the vehicle can carry an item is not
// checked.
ConsumableList BotChooserConsumablesTest::Choose(BotController& bot, const TypeCount& typeCount)
{
    ConsumableList chosen;
    for (const auto& [slot, count] : typeCount)
        for (int id : m_giveConsumables)
            if (Ref<IConsumableEntity> item = m_mainData->GetConsumableByID(id); item && item->SlotType() == slot)
                chosen.push_back(item->GetWorkConsumable());
    return chosen;
}
}
