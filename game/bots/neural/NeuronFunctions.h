/*
 * Supplies the interchangeable maths of a neural net: functions that turn a neuron's summed input
 * into its output, deltas built on their slopes, and error measures over a list of results. The
 * derivatives take the neuron's output rather than its input, which is why the deltas can hand
 * neuron.Output() straight to them. The error measures share the loop in MSE; variants change how
 * a single difference counts, or take the root of the finished mean.
 */
#pragma once

#include "game/bots/neural/IActivationFunction.h"
#include "game/bots/neural/IDeltaFunction.h"
#include "game/bots/neural/INeuron.h"
#include "game/bots/neural/INeuronError.h"

// The activation functions, delta functions and error measures of neural nets.

namespace KV
{
class Linear final : public engine::Object, public virtual IActivationFunction
{
public:
    float Calculate(float input) const override { return input; }
    float Derivative(float output) const override { return 1; }
};

class Sigmoid final : public engine::Object, public virtual IActivationFunction
{
public:
    float Calculate(float input) const override { return 1 / (1 + std::exp(-input)); }
    // An output of 0.5 gives 0.25, the steepest slope; outputs near 0 or 1 give almost none.
    float Derivative(float output) const override { return (1 - output) * output; }
};

class HypTangent final : public engine::Object, public virtual IActivationFunction
{
public:
    float Calculate(float input) const override { return std::tanh(input); }
    float Derivative(float output) const override { return 1 - output * output; }
};

class DeltaHidden final : public engine::Object, public virtual IDeltaFunction
{
public:
    float Calculate(
        const IActivationFunction& function, const INeuron& neuron, const engine::ValueList& parameters) const override
    {
        // The parameters are not read, so an empty list will do.
        return function.Derivative(neuron.Output());
    }
};

/// Its parameters are two floats: the ideal output and the actual one.
class DeltaOutput final : public engine::Object, public virtual IDeltaFunction
{
public:
    float Calculate(
        const IActivationFunction& function, const INeuron& neuron, const engine::ValueList& parameters) const override
    {
        // Swapping the two floats would flip the sign of the delta.
        float miss = engine::PickByValue<float>(parameters) - engine::PickByValue<float>(parameters, 1);
        return miss * function.Derivative(neuron.Output());
    }
};

/// The mean squared error; 0 without results.
class MSE : public engine::Object, public virtual INeuronError
{
public:
    float Calculate(float ideal, const std::vector<float>& results) const override
    {
        float sum = 0;
        for (float result : results)
            sum += std::pow(Miss(ideal - result), 2.f);
        // The empty check avoids 0 / 0, which is not a number. An ideal of 1 with results 0.5 and
        // 1 sums to 0.25 and gives 0.125.
        return results.empty() ? 0 : sum / float(results.size());
    }

protected:
    virtual float Miss(float difference) const { return difference; }
};

/// The mean squared arc tangent of the differences.
class Arctan : public MSE
{
protected:
    float Miss(float difference) const override { return std::atan(difference); }
};

template<class Measure> class RootOf final : public Measure
{
public:
    float Calculate(float ideal, const std::vector<float>& results) const override
    {
        // The qualified call runs the base's loop, while Miss inside it still dispatches
        // virtually, so RootOf<Arctan> keeps the arc tangent.
        return std::sqrt(Measure::Calculate(ideal, results));
    }
};

using RootMSE = RootOf<MSE>;
using RootArctan = RootOf<Arctan>;
}
