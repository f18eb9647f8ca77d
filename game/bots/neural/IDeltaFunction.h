#pragma once

#include "engine/base/Value.h"

namespace KV
{
class IActivationFunction;
class INeuron;

/// How far a neuron is off, for training.
class IDeltaFunction
{
public:
    virtual ~IDeltaFunction() = default;

    virtual float Calculate(
        const IActivationFunction& function, const INeuron& neuron, const engine::ValueList& parameters) const = 0;
};
}
