#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
namespace TacticalExpressions
{
class DataExpressions;
class ITacticalExpressionByUnit;
}
class IBattleController;
class ISender;
}

namespace KV::Bot::Conditions
{
/// Evaluates one expression for every living bot, and sends BotConditionChanged (condition id, bot id, status) when a
/// bot's status is new or has changed.
class BotsCondition final : public engine::Object
{
public:
    using ExpressionRef = engine::Ref<TacticalExpressions::ITacticalExpressionByUnit>;

    /// Makes conditions with their collaborators from the scene's services.
    class Factory final : public engine::Object
    {
    public:
        engine::Ref<BotsCondition> Create();

    private:
        engine::Injected<engine::Services> m_services;
    };

    int ID() const { return m_id; }
    const std::string& Name() const { return m_name; }
    ExpressionRef Expression() const { return m_expression; }
    void SetExpression(ExpressionRef expression);

    void Check();
    void UpdateStatus(int botId, bool status);

private:
    static inline engine::Global<int> m_lastID;
    int m_id = (*m_lastID)++;
    std::string m_name;
    ExpressionRef m_expression;
    engine::OrderedMap<int, bool> m_statuses;   // as last sent, by bot id

    engine::Injected<TacticalExpressions::DataExpressions> m_data;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ISender> m_sender{"SenderBotConditions"};
};
}
