#pragma once

#include "engine/resources/Fields.h"
#include "game/interfaces/battle/StatisticParameter.h"

namespace KV
{
/// The weight of one statistic parameter in a battle's performance ratio.
struct AwardRatio
{
    StatisticParameter Parameter = StatisticParameter::None;
    float Value = 0.3f;

    void Fields(engine::FieldList& fields) { fields("parameter", Parameter)("value", Value); }
};
}
