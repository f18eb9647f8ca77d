/*
 * Ends a unit's buffs of the given entries and keeps its list of blocks, which
 * BuffDispatcher::AddBuff consults before it starts a negative buff. Blocks are counted by
 * repetition, so overlapping blockers can end in any order.
 */
#include "game/battle/buffs/BlockedBuffs.h"

#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/UnitsDB.h"

using namespace engine;

namespace KV
{
void RemoveAndBlockBuffs(IBuffController& unit, const BuffEntries& entries, IBuffDispatcher& dispatcher)
{
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
        dispatcher.RemoveBuff(unit, (*entry)->Id());
    std::ranges::copy(entries, std::back_inserter(unit.BlockedBuffs()));
}

void UnblockBuffs(IBuffController& unit, const BuffEntries& entries)
{
    BuffEntries& blocked = unit.BlockedBuffs();
    // One occurrence goes for each entry: if two blockers listed it, the first to end leaves one
    // and the entry stays blocked.
    for (const Ref<UnitsDB::IBuff>& entry : entries)
        if (auto block = std::ranges::find(blocked, entry); block != blocked.end())
            blocked.erase(block);
}
}
