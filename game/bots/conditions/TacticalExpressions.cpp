/*
 * Decides whether a server condition holds for a bot. The constructor converts the operator and
 * value once, according to the threshold kind; IsTrue then gathers the bot's situation, lets the
 * subclass measure it and compares the two numbers. The bot must be in the DataExpressions
 * snapshot, since the measures read its entry there.
 */
#include "game/bots/conditions/TacticalExpressions.h"

#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::TacticalExpressions
{
namespace
{
using Threshold = TacticalExpression::Threshold;

// Flag gives 1 for the value 1 and 0 for any other, and Percent turns 150 into 100. Distance and
// Radius share the default branch: 50 becomes 2500, to be compared with squared lengths without
// taking roots. The result has 64 bits because the square of 50000 already exceeds an int.
int64_t ThresholdOf(Threshold kind, const TacticalExpressionParams& parameters)
{
    switch (kind)
    {
    case Threshold::Flag:
        return parameters.ValueAsBool();
    case Threshold::Number:
        return parameters.ValueAsInt();
    case Threshold::Percent:
        return parameters.ValueAsPercent();
    default:
        return parameters.ValueAsIntSqr();
    }
}

bool Compare(int64_t measured, Operator comparison, int64_t threshold)
{
    switch (comparison)
    {
    case Operator::NotEquals:
        return measured != threshold;
    case Operator::More:
        return measured > threshold;
    case Operator::MoreEquals:
        return measured >= threshold;
    case Operator::Less:
        return measured < threshold;
    case Operator::LessEquals:
        return measured <= threshold;
    default:
        return measured == threshold;
    }
}
}

// Flag and Radius ignore the server's operator. Radius reports Equals here, although IsTrue
// compares it with More.
TacticalExpression::TacticalExpression(
    std::string type, Threshold kind, const TacticalExpressionParams& parameters, Ref<DataExpressions> data)
    : m_type(std::move(type)),
      m_kind(kind),
      m_operator(kind == Threshold::Flag || kind == Threshold::Radius ? Operator::Equals : parameters.Operator()),
      m_threshold(ThresholdOf(kind, parameters)),
      m_data(data)
{
}

bool TacticalExpression::IsTrue(IUnitBehaviour& unit)
{
    Situation now{*m_data, unit.Data().PlayerID(), unit.Position()};
    // The goal is set only if it exists in the snapshot, so subclasses can read its data without a
    // further check.
    if (int goal = m_data->GetTarget(now.bot); m_data->Exists(goal))
        now.goal = goal;
    Measure measured = Measured(now);
    // The first test is for presence, so a measured 0 is still compared, while a missing goal
    // gives false even for NotEquals. More is strict: with a radius of 30, a squared distance of
    // 900 fails and 901 passes.
    return measured && Compare(*measured, m_kind == Threshold::Radius ? Operator::More : m_operator, m_threshold);
}
}
