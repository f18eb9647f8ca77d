#pragma once

#include "game/bots/conditions/DataExpressions.h"
#include "game/bots/conditions/TacticalExpressionParams.h"
#include "game/interfaces/bots/ITacticalExpressionByUnit.h"
#include "game/interfaces/bots/ITacticalExpressionByUnitFactory.h"

// The yes-or-no tests that the game server's conditions name. The "goal" is the unit that the bot aims at.

namespace KV::TacticalExpressions
{
/// Compares something measured about a bot with a threshold. It is false when there is nothing to measure.
class TacticalExpression : public engine::Object, public virtual ITacticalExpressionByUnit
{
public:
    /// How the server's operator and value are read.
    enum class Threshold
    {
        Flag,   // equal to 1 or to 0, whatever the operator
        Number,
        Percent,
        Distance,   // compared in squares
        Radius,   // the squared measure must be larger, whatever the operator
    };

    TacticalExpression(std::string type, Threshold kind, const TacticalExpressionParams& parameters,
        engine::Ref<DataExpressions> data);

    std::string Type() const override { return m_type; }
    TacticalExpressions::Operator Operator() const override { return m_operator; }
    int Value() const override { return engine::Cut(double(m_threshold)); }
    bool IsTrue(IUnitBehaviour& unit) override;

protected:
    struct Situation
    {
        const DataExpressions& data;
        int bot;
        engine::Vec3 position;   // the bot's, now
        std::optional<int> goal;   // none unless it aims at a living unit
    };
    using Measure = std::optional<int64_t>;

    virtual Measure Measured(const Situation& now) const = 0;

private:
    std::string m_type;
    Threshold m_kind;
    TacticalExpressions::Operator m_operator;
    int64_t m_threshold;
    engine::Ref<DataExpressions> m_data;
};

/// Makes the expressions of one class, bound to the battle's snapshot.
template<class Expression>
class ExpressionFactory final : public engine::Object, public virtual ITacticalExpressionByUnitFactory
{
public:
    std::string Type() const override { return Expression::type; }
    engine::Ref<ITacticalExpressionByUnit> Create(const TacticalExpressionParams& parameters) override
    {
        return engine::New<Expression>(Expression::type, Expression::threshold, parameters, m_data.TheRef());
    }

private:
    engine::Injected<DataExpressions> m_data;
};

/// Whether the bot aims at somebody.
struct AimedExpression final : TacticalExpression
{
    static constexpr const char* type = "aimed";
    static constexpr Threshold threshold = Threshold::Flag;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.GetTarget(now.bot) != -1; }
};

struct BurningExpression final : TacticalExpression
{
    static constexpr const char* type = "burning";
    static constexpr Threshold threshold = Threshold::Flag;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.Fire(now.bot); }
};

/// Whether the bot suffers from a debuff other than fire.
struct DebuffExpression final : TacticalExpression
{
    static constexpr const char* type = "debuff";
    static constexpr Threshold threshold = Threshold::Flag;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.Debuff(now.bot); }
};

struct DetectedExpression final : TacticalExpression
{
    static constexpr const char* type = "detected";
    static constexpr Threshold threshold = Threshold::Flag;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.Detected(now.bot); }
};

/// Whether the goal aims at somebody.
struct GoalAimingOnAllyExpression final : TacticalExpression
{
    static constexpr const char* type = "goalAimingOnAlly";
    static constexpr Threshold threshold = Threshold::Flag;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override
    {
        return now.goal ? Measure(now.data.GetTarget(*now.goal) != -1) : std::nullopt;
    }
};

struct DistanceToGoalExpression final : TacticalExpression
{
    static constexpr const char* type = "distanceToGoal";
    static constexpr Threshold threshold = Threshold::Distance;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override
    {
        return now.goal ? Measure(engine::CutLong(engine::SqrLength(now.data.Position(*now.goal) - now.position)))
                        : std::nullopt;
    }
};

struct HPExpression final : TacticalExpression
{
    static constexpr const char* type = "health";
    static constexpr Threshold threshold = Threshold::Percent;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.HPPercent(now.bot); }
};

struct HPGoalExpression final : TacticalExpression
{
    static constexpr const char* type = "goalHealth";
    static constexpr Threshold threshold = Threshold::Percent;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override
    {
        return now.goal ? Measure(now.data.HPPercent(*now.goal)) : std::nullopt;
    }
};

/// Whether no enemy is within the radius.
struct IsRadiusCleanExpression final : TacticalExpression
{
    static constexpr const char* type = "isRadiusClean";
    static constexpr Threshold threshold = Threshold::Radius;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.SqrDistanceToNearestEnemy(now.bot); }
};

/// How many aim at the bot.
struct NumberAttackingExpression final : TacticalExpression
{
    static constexpr const char* type = "numberAttacking";
    static constexpr Threshold threshold = Threshold::Number;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override { return now.data.NumberOfAttackers(now.bot); }
};

/// How many others aim at the goal.
struct NumberAttackingGoalExpression final : TacticalExpression
{
    static constexpr const char* type = "numberAttackingGoal";
    static constexpr Threshold threshold = Threshold::Number;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override
    {
        return now.goal ? Measure(now.data.NumberOfAttackers(*now.goal) - 1) : std::nullopt;
    }
};

/// The number of the goal's UnitClass.
struct TypeTankOfGoalExpression final : TacticalExpression
{
    static constexpr const char* type = "typeTankOfGoal";
    static constexpr Threshold threshold = Threshold::Number;
    using TacticalExpression::TacticalExpression;
    Measure Measured(const Situation& now) const override
    {
        return now.goal ? Measure(int(now.data.Class(*now.goal))) : std::nullopt;
    }
};
}
