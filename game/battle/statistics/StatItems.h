#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/statistics/IUIStatItem.h"

namespace KV
{
/// Returns whether every item's value is exactly 0, which also holds for an empty list.
inline bool IsZero(const std::vector<engine::Ref<IUIStatItem>>& items)
{
    return std::ranges::all_of(items, [](const engine::Ref<IUIStatItem>& item) { return item->Value() == 0; });
}
}
