#pragma once

#include "engine/base/Value.h"

namespace KV
{
class IMainData;
class IStatisticItem;
class IUIStatItem;
enum class StatisticItemType : int;
enum class StatisticParameter : int;

class StatisticItemFactory
{
public:
    explicit StatisticItemFactory(IMainData& mainData) : m_mainData(mainData) {}

    /// For result lines and player cards. Returns none for the type None.
    engine::Ref<IUIStatItem> Create(
        StatisticItemType type, StatisticParameter parameter, const engine::ValueList& parameters) const;
    /// The kind of item follows from the parameter.
    engine::Ref<IStatisticItem> Create(StatisticParameter parameter, const engine::ValueList& parameters) const;

private:
    IMainData& m_mainData;
};
}
