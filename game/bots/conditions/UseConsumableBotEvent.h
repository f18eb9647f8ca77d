#pragma once

#include "game/bots/conditions/ConsumableConditions.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/bots/IUseConsumableBotEvent.h"

namespace KV::Bot::Consumables
{
/// Listens to the conditions and cool-downs of one bot. When a condition turns true or a cool-down ends, it calls back
/// for every consumable of the bot that is ready and whose conditions all hold.
class UseConsumableBotEvent final : public engine::Object,
                                    public virtual IUseConsumableBotEvent,
                                    public virtual ISubscriber
{
public:
    UseConsumableBotEvent(ConditionsByConsumable consumables, ISender& senderConditions, ISender& senderCoolDown);

    void ToNotifyWhenToUseConsumables(
        int botId, const std::vector<int>& consumables, std::function<void(int consumableId)> useConsumable) override;
    void UnsubscribeAll() override { m_useConsumable = nullptr; }

    int BotID() const { return m_botID; }
    std::vector<int> Conditions() const { return m_conditionsStatuses.Keys(); }
    std::vector<bool> Statuses() const { return m_conditionsStatuses.Values(); }
    /// These two return none for an id that is not registered.
    std::optional<bool> Status(int conditionId) const;
    std::optional<bool> CoolDown(int consumableId) const;

    std::string Description() const override { return "UseConsumableBotEvent"; }
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void ToTryUsingConsumable();

    ConditionsByConsumable m_consumables;   // of all bots
    int m_botID = 0;
    engine::OrderedMap<int, bool> m_conditionsStatuses;
    engine::OrderedMap<int, bool> m_coolDownStatuses;   // of this bot's consumables, true while cooling down
    std::function<void(int)> m_useConsumable;
};
}
