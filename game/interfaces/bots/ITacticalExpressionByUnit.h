#pragma once

#include <string>

namespace KV
{
class IUnitBehaviour;
}

namespace KV::TacticalExpressions
{
enum class Operator : int;

/// A yes-or-no test of a bot's situation.
class ITacticalExpressionByUnit
{
public:
    virtual ~ITacticalExpressionByUnit() = default;

    virtual std::string Type() const = 0;
    virtual TacticalExpressions::Operator Operator() const = 0;
    virtual int Value() const = 0;   // the threshold
    virtual bool IsTrue(IUnitBehaviour& unit) = 0;
};
}
