/*
 * Builds yes-or-no tests of a bot's situation from parameters. Type can be asked before a test has
 * been created.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV::TacticalExpressions
{
class ITacticalExpressionByUnit;
struct TacticalExpressionParams;

class ITacticalExpressionByUnitFactory
{
public:
    virtual ~ITacticalExpressionByUnitFactory() = default;

    virtual std::string Type() const = 0;
    virtual engine::Ref<ITacticalExpressionByUnit> Create(const TacticalExpressionParams& parameters) = 0;
};
}
