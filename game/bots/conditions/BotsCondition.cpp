/*
 * Turns the yes-or-no result of one expression into change messages for each bot. Check asks the
 * expression about every living bot in the DataExpressions snapshot, so that snapshot has to be
 * updated first, and UpdateStatus passes on only what differs from the last status sent.
 */
#include "game/bots/conditions/BotsCondition.h"

#include "engine/base/Format.h"
#include "engine/scene/inject/Services.h"
#include "game/bots/conditions/DataExpressions.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/ITacticalExpressionByUnit.h"
#include "game/interfaces/bots/Operator.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Bot::Conditions
{
Ref<BotsCondition> BotsCondition::Factory::Create() { return m_services->Make<BotsCondition>(); }

// A null expression leaves the former one in place. The name uses the expression's converted
// value, so a distance of 50 appears as 2500.
void BotsCondition::SetExpression(ExpressionRef expression)
{
    if (!expression)
        return;
    m_expression = expression;
    m_name = Format("{0}_{1}_{2}", expression->Type(), expression->Operator(), expression->Value());
}

void BotsCondition::Check()
{
    if (!m_expression)
        return;
    for (const auto& [key, vehicle] : m_battleController->Units())
        if (vehicle && vehicle->IsBot() && m_data->Exists(vehicle->Data().PlayerID()))
            UpdateStatus(vehicle->Data().PlayerID(), m_expression->IsTrue(*vehicle));
}

void BotsCondition::UpdateStatus(int botId, bool status)
{
    // The default is the opposite of the new status, so a bot without an entry counts as changed
    // and even a first false is sent.
    if (m_statuses.Get(botId, !status) == status)
        return;
    m_statuses.Set(botId, status);
    m_sender->Event(Message::BotConditionChanged, {m_id, botId, status});
}
}
