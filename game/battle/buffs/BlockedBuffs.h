#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IBuffController;
class IBuffDispatcher;

namespace UnitsDB
{
class IBuff;
}

using BuffEntries = std::vector<engine::Ref<UnitsDB::IBuff>>;

/// Ends the unit's active buffs of these entries and adds one block for each entry.
void RemoveAndBlockBuffs(IBuffController& unit, const BuffEntries& entries, IBuffDispatcher& dispatcher);
/// Removes one block for each entry.
void UnblockBuffs(IBuffController& unit, const BuffEntries& entries);
}
