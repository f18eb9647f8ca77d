#pragma once

#include "engine/base/maths/Math.h"
#include "game/interfaces/bots/Operator.h"
#include "game/interfaces/data/UnitClass.h"

namespace KV::TacticalExpressions
{
/// The operator text and the value of a server condition, in the forms that expressions need.
struct TacticalExpressionParams
{
    std::string operatorText;
    int value = 0;

    /// An unknown text reads as Equals.
    TacticalExpressions::Operator Operator() const
    {
        using enum TacticalExpressions::Operator;
        for (auto [text, known] :
            {std::pair("<>", NotEquals), {">", More}, {">=", MoreEquals}, {"<", Less}, {"<=", LessEquals}})
            if (operatorText == text)
                return known;
        return Equals;
    }
    int ValueAsInt() const { return value; }
    int64_t ValueAsIntSqr() const { return int64_t(value) * value; }
    bool ValueAsBool() const { return value == 1; }
    int ValueAsPercent() const { return engine::Limit(value, 0, 100); }
    UnitClass ValueAsUnitClass() const { return UnitClass(value); }
};
}
