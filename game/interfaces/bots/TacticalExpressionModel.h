#pragma once

#include <string>

namespace KV::TacticalExpressions
{
/// A condition as the game server sends it: "health", "<", 40.
struct TacticalExpressionModel
{
    std::string Type;
    std::string Operator;
    int Value = 0;

    /// Equal conditions share one key.
    std::string Key() const { return Type + "_" + Operator + "_" + std::to_string(Value); }
};
}
