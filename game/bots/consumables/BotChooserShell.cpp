/*
 * Picks the ammunition that a bot takes along. The table of weights decides how: with a positive
 * sum for ammunition the ids of all shells go into a weighted draw, otherwise one id from the game
 * options is used. The ids are then resolved to consumables, and a fallback steps in when nothing
 * comes out of that.
 */
#include "game/bots/consumables/BotChooserShell.h"

#include "engine/base/Log.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"

using namespace engine;

namespace KV::Bot::Consumables
{
std::vector<Ref<IConsumableEntity>> BotChooserShell::AllShells() const
{
    return m_mainData->GetConsumablesBySlotType(ConsumableSlotType::Ammunition, false);
}

std::vector<Ref<IConsumable>> BotChooserShell::Choose(int count)
{
    bool hasWeights = m_weights->Sum(std::nullopt, ConsumableSlotType::Ammunition) > 0;
    std::vector<int> ids{GameData::options->shellDefaultIdForBots};
    if (hasWeights)
    {
        // The default id has to go first, or it would enter the draw beside the listed shells.
        ids.clear();
        for (const Ref<IConsumableEntity>& shell : AllShells())
            ids.push_back(shell->ID());
        ids = m_weights->Draw(ids, count);
    }

    std::vector<Ref<IConsumable>> shells;
    for (int id : ids)
        if (Ref<IConsumableEntity> shell = m_mainData->GetConsumableByID(id))
            shells.push_back(shell->GetWorkConsumable());
    // Also reached when count is 0 or no id resolves. With no shell in the game GetAnyShell gives
    // null, and the list stays empty.
    if (Ref<IConsumableEntity> fallback = shells.empty() ? GetAnyShell() : nullptr)
        shells.push_back(fallback->GetWorkConsumable());
    if (hasWeights)
        PrintTest(shells);
    return shells;
}

Ref<IConsumableEntity> BotChooserShell::GetAnyShell() const
{
    if (std::vector<Ref<IConsumableEntity>> shells = AllShells(); !shells.empty())
        return shells.front();
    Log::Error("В игре нет ни одного снаряда");
    return {};
}

void BotChooserShell::PrintTest(const std::vector<Ref<IConsumable>>& shells)
{
    std::string text = "Выбраны снаряды: ";
    for (const Ref<IConsumable>& shell : shells)
        text += std::to_string(shell->ID()) + " ";
    Log::Error(text);
}
}
