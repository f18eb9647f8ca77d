/*
 * Keeps the player's productions as raw Json and derives from them the ids of the active buffs.
 * The result is a snapshot: FindBuffs has to run again when time has passed or the catalogue has
 * arrived.
 */
#include "game/data/profile/OwnProductions.h"

#include "game/core/json/Extract.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"

using namespace engine;

namespace KV
{
void OwnProductions::Set(std::vector<Json> productions)
{
    m_productions = std::move(productions);
    FindBuffs();
}

void OwnProductions::FindBuffs()
{
    buffs.clear();
    Ref<ProductData> catalogue = m_controllerForItemProduction->ProductionData();
    // Without a catalogue the list stays empty, even if productions are owned.
    if (!catalogue)
        return;
    const int64_t now = CutLong(GameData::CorrectedCurrentTimeStamp());
    for (const Json& own : m_productions)
    {
        // "cooldown" is compared as an end time: 1000 still counts at 999 but not at 1000. A
        // missing one counts as expired.
        if (ExtractOrDefault(own, "cooldown", int64_t(0)) <= now)
            continue;
        for (const Ref<Productions>& production : catalogue->ProductionsData())
            if (production->TypeProduct == GlobalMapTypeProduct::buyingBuff &&
                production->Id == ExtractOrDefault(own, "id", 0) &&
                std::ranges::find(buffs, production->buff->buffId) == buffs.end())
                buffs.push_back(production->buff->buffId);
    }
}
}
