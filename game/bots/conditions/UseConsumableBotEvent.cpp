/*
 * Tells a bot's owner when a consumable can be used. ToNotifyWhenToUseConsumables registers the
 * bot and its consumables; Reaction then keeps the condition and cool-down flags up to date from
 * the two senders' messages, and a favourable change makes ToTryUsingConsumable go through the
 * registered consumables. Until a bot is registered both flag maps are empty, so messages have no
 * effect.
 */
#include "game/bots/conditions/UseConsumableBotEvent.h"

#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"

using namespace engine;

namespace KV::Bot::Consumables
{
namespace
{
// Keeps an id that is not registered apart from one whose flag is false.
std::optional<bool> FlagOf(const OrderedMap<int, bool>& flags, int id)
{
    return flags.Has(id) ? std::optional(flags.At(id)) : std::nullopt;
}
}

UseConsumableBotEvent::UseConsumableBotEvent(
    ConditionsByConsumable consumables, ISender& senderConditions, ISender& senderCoolDown)
    : m_consumables(std::move(consumables))
{
    senderConditions.AddSubscriber(*this);
    senderCoolDown.AddSubscriber(*this);
}

// Replaces the former bot and all its flags. Conditions start as false and consumables as ready.
// BotsCondition sends only changes, so a status sent before this call is not repeated.
void UseConsumableBotEvent::ToNotifyWhenToUseConsumables(
    int botId, const std::vector<int>& consumables, std::function<void(int)> useConsumable)
{
    m_botID = botId;
    m_conditionsStatuses.Clear();
    m_coolDownStatuses.Clear();
    // Ids without an entry in the table are left out and are not reported. A condition shared by
    // two consumables gets a single flag, which both read.
    for (int id : consumables)
        if (const ConsumableConditions* consumable = m_consumables.Find(id))
        {
            m_coolDownStatuses.Set(id, false);
            for (const auto& condition : consumable->Conditions)
                m_conditionsStatuses.Set(condition->ID(), false);
        }
    m_useConsumable = std::move(useConsumable);
}

std::optional<bool> UseConsumableBotEvent::Status(int conditionId) const
{
    return FlagOf(m_conditionsStatuses, conditionId);
}

std::optional<bool> UseConsumableBotEvent::CoolDown(int consumableId) const
{
    return FlagOf(m_coolDownStatuses, consumableId);
}

void UseConsumableBotEvent::Reaction(Message message, Params& parameters)
{
    bool isCondition = message == Message::BotConditionChanged;
    if ((!isCondition && message != Message::ConsumableCoolDownStatusChanged) ||
        PickByName<Message::BotConditionChanged, int>(parameters, "botId") != m_botID)
        return;
    // The lookup finds nothing for conditions and consumables that this bot does not have, and
    // such messages end here.
    bool* flag = (isCondition ? m_conditionsStatuses : m_coolDownStatuses).Find(PickByValue<int>(parameters));
    if (!flag)
        return;
    *flag = PickByValue<bool>(parameters);
    // Only a condition that turns true or a cool-down that ends can make a consumable usable; the
    // opposite changes are just stored.
    bool isTrigger = isCondition ? *flag : !*flag;
    if (isTrigger)
        ToTryUsingConsumable();
}

// If consumable 7 needs conditions 1 and 2, it is not reported when 1 turns true but is once 2
// does too, or, if it is cooling down then, when that ends. Reporting does not set the cool-down
// flag; that waits for the sender's message.
void UseConsumableBotEvent::ToTryUsingConsumable()
{
    // The callback is tested anew for each id, so nothing more is reported once UnsubscribeAll has
    // cleared it. At finds each id because registration took only ids from the table.
    for (int id : m_coolDownStatuses.Keys())
        if (m_useConsumable && !m_coolDownStatuses.Get(id) && m_consumables.At(id).CanUse(m_conditionsStatuses))
            m_useConsumable(id);
}
}
