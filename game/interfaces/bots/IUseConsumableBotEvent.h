#pragma once

#include <functional>
#include <vector>

namespace KV::Bot::Consumables
{
/// Tells a bot when to use one of its consumables.
class IUseConsumableBotEvent
{
public:
    virtual ~IUseConsumableBotEvent() = default;

    /// Replaces what was asked for before.
    virtual void ToNotifyWhenToUseConsumables(
        int botId, const std::vector<int>& consumables, std::function<void(int consumableId)> useConsumable) = 0;
    virtual void UnsubscribeAll() = 0;
};
}
