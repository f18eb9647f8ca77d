/*
 * Describes a neuron by its id, type, input, output and delta, so that nets and training code can
 * work without knowing the concrete class. The delta comes from a replaceable function object,
 * which CalculateDelta supplies with the activation function and the parameters.
 */
#pragma once

#include "engine/base/Value.h"

namespace KV
{
class IActivationFunction;
class IDeltaFunction;
class ISynapce;
enum class NeuronType : int;

class INeuron
{
public:
    virtual ~INeuron() = default;

    virtual int ID() const = 0;
    virtual NeuronType Type() const = 0;
    virtual float Input() const = 0;
    virtual void SetInput(float value) = 0;
    virtual float Output() const = 0;
    virtual void SetOutput(float value) = 0;
    virtual float Delta() const = 0;
    virtual void SetDelta(float value) = 0;
    virtual engine::Ref<IDeltaFunction> DeltaFunction() const = 0;
    virtual void SetDeltaFunction(engine::Ref<IDeltaFunction> function) = 0;
    virtual void Init(int id, const engine::ValueList& parameters) = 0;
    virtual void CalculateOutput(const std::vector<engine::Ref<ISynapce>>& synapses) = 0;
    virtual void CalculateDelta(const IActivationFunction& function, const engine::ValueList& parameters) = 0;
};
}
