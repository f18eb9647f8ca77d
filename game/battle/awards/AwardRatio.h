#pragma once

#include "engine/base/Format.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

namespace KV
{
/// The weight of one statistic parameter in a battle's performance ratio.
struct AwardRatio
{
    StatisticParameter Parameter = StatisticParameter::None;
    float Value = 0.3f;

    std::string Name() const { return engine::Format("{0}: {1}", Parameter, Value); }
    void Fields(engine::FieldList& fields) { fields("parameter", Parameter)("value", Value); }
};
}
