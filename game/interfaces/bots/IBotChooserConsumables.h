#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class BotController;
class IConsumable;
enum class ConsumableSlotType : int;

/// Equips a bot for its next battle.
class IBotChooserConsumables
{
public:
    virtual ~IBotChooserConsumables() = default;

    /// An empty table stands for the usual one.
    virtual std::vector<engine::Ref<IConsumable>> Choose(
        BotController& bot, const engine::OrderedMap<ConsumableSlotType, int>& typeCount) = 0;
};
}
