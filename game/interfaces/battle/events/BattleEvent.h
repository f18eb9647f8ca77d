/*
 * Keeps the fields that battle events share and answers the getters of IBattleEvent from them. An
 * event is built empty and gets its content from Init, which derived records override. Before that
 * its type is None and its unit -1.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/IBattleEvent.h"

namespace KV
{
class BattleEvent : public engine::Object, public virtual IBattleEvent
{
public:
    StatisticParameter Parameter() const override { return m_parameter; }
    BattleEventType Type() const override { return m_type; }
    int Time() const override { return m_time; }
    int UnitId() const override { return m_unitId; }
    engine::Json& Data() override { return m_data; }
    void Init(const engine::ValueList& parameters) override;

protected:
    engine::Json m_data;   // what others add to it stays
    StatisticParameter m_parameter = {};
    BattleEventType m_type = BattleEventType::None;
    int m_time = 0;
    int m_unitId = -1;
};
}
