/*
 * Joins two views of a statistic value in one object: the statistics read it as an IStatisticItem,
 * windows as an IUIStatItem. Both interfaces declare Parameter and Value, and one override here
 * answers for both, so they cannot disagree. An item gets its content from a constructor, an Init
 * overload or the setters.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IUIStatItem.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

namespace KV
{
class IMainData;

/// One value of a statistic parameter: what a battle event was worth, a sum, a line of a card.
class StatisticItem : public engine::Object, public virtual IStatisticItem, public virtual IUIStatItem
{
public:
    explicit StatisticItem(IMainData& mainData);
    StatisticItem(StatisticParameter parameter, float value, IMainData& mainData);

    StatisticItemType Type() const override;
    std::string Postfix() const override { return ""; }
    int UnitID() const override { return m_unitId; }
    void SetUnitID(int id) { m_unitId = id; }
    StatisticParameter Parameter() const override { return m_parameter; }
    void SetParameter(StatisticParameter parameter) { m_parameter = parameter; }
    float Value() const override { return m_value; }
    void SetValue(float value) { m_value = value; }
    float Time() const override { return m_time; }
    int ValueInt() const override;
    bool Percented() const override;
    std::string ValueStr() const override;
    std::string AdditionalInfo() const override;
    // Returns the stored text. The setters don't touch it, so after SetValue it still reads as
    // before.
    const std::string& ToString() const { return m_name; }

    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
    // A derived class that overrides just one Init hides the other from calls made through that
    // class.
    virtual void Init(int unitId, StatisticParameter parameter, float value);

protected:
    std::string Heading() const;   // "[12.5] Damage: 18"

    std::string m_name = "Item 0";
    StatisticParameter m_parameter = StatisticParameter::None;
    float m_value = 0;
    int m_unitId = -1;
    float m_time = 0;
    engine::Ref<IMainData> m_mainData;
};
}
