/*
 * Creates statistic items, either of a kind the caller names or of the kind that suits a
 * parameter. Both ways end in MakeItem, which constructs the item and then lets its own Init read
 * the values.
 */
#include "game/interfaces/battle/statistics/StatisticItemFactory.h"

#include "game/battle/statistics/StatisticItems.h"

using namespace engine;

namespace KV
{
namespace
{
template<class Item>
Ref<StatisticItem> MakeItem(IMainData& mainData, StatisticParameter parameter, const ValueList& parameters)
{
    Ref<StatisticItem> item = New<Item>(mainData);
    // Init is virtual, so the call through the base reference reaches the version of the concrete
    // kind.
    item->Init(parameter, parameters);
    return item;
}
}

Ref<IUIStatItem> StatisticItemFactory::Create(
    StatisticItemType type, StatisticParameter parameter, const ValueList& parameters) const
{
    switch (type)
    {
    case StatisticItemType::Empty:
        return MakeItem<StatisticItemEmpty>(m_mainData, parameter, parameters);
    case StatisticItemType::Simple:
        return MakeItem<StatisticItemSimple>(m_mainData, parameter, parameters);
    case StatisticItemType::Self:
        return MakeItem<StatisticItemSelf>(m_mainData, parameter, parameters);
    case StatisticItemType::Target:
        return MakeItem<StatisticItemTarget>(m_mainData, parameter, parameters);
    default:
        // Other types, such as None, give an empty reference, which the caller has to expect.
        return {};
    }
}

Ref<IStatisticItem> StatisticItemFactory::Create(StatisticParameter parameter, const ValueList& parameters) const
{
    // Built once, at the first call. The instances of MakeItem share one signature, so the pointer
    // type of any of them fits the whole table.
    static const std::map<StatisticParameter, decltype(&MakeItem<StatisticItemSelf>)> makers = {
        {StatisticParameter::Damage, MakeItem<StatisticItemHit>},
        {StatisticParameter::Shots, MakeItem<StatisticItemShot>},
        {StatisticParameter::Kills, MakeItem<StatisticItemKill>},
        {StatisticParameter::Experience, MakeItem<StatisticItemScore>},
        {StatisticParameter::Battles, MakeItem<StatisticItemEmpty>},
        {StatisticParameter::Victories, MakeItem<StatisticItemEmpty>},
        {StatisticParameter::Crits, MakeItem<StatisticItemTarget>},
        {StatisticParameter::Capture, MakeItem<StatisticItemCapture>},
    };
    auto maker = makers.find(parameter);
    // A parameter without an entry, such as Spawns, becomes a Self item.
    return (maker == makers.end() ? MakeItem<StatisticItemSelf> : maker->second)(m_mainData, parameter, parameters);
}
}
