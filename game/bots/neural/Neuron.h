/*
 * Implements the neuron kinds on one base that stores the values, and a factory that picks the
 * class by type. Init gives a neuron its id and whatever its kind needs: a starting input or a
 * delta function. It therefore has to run before the neuron is used, and the factory does so
 * itself.
 */
#pragma once

#include "game/bots/neural/NeuronFunctions.h"
#include "game/bots/neural/NeuronType.h"

namespace KV
{
/// A neuron only holds its values: the net computes the outputs.
class Neuron : public engine::Object, public virtual INeuron
{
public:
    int ID() const override { return m_id; }
    void SetID(int id) { m_id = id; }
    NeuronType Type() const override { return NeuronType::None; }
    float Input() const override { return m_input; }
    void SetInput(float value) override { m_input = value; }
    float Output() const override { return m_output; }
    void SetOutput(float value) override { m_output = value; }
    float Delta() const override { return m_delta; }
    void SetDelta(float value) override { m_delta = value; }
    engine::Ref<IDeltaFunction> DeltaFunction() const override { return m_deltaFunction; }
    void SetDeltaFunction(engine::Ref<IDeltaFunction> function) override { m_deltaFunction = function; }

    void Init(int id, const engine::ValueList& parameters) override { m_id = id; }
    void CalculateOutput(const std::vector<engine::Ref<ISynapce>>& synapses) override {}
    // Needs a delta function. Hidden and output neurons get theirs in Init; the other kinds have
    // none until SetDeltaFunction is called.
    void CalculateDelta(const IActivationFunction& function, const engine::ValueList& parameters) override
    {
        m_delta = m_deltaFunction->Calculate(function, *this, parameters);
    }

private:
    int m_id = 0;
    float m_input = 0;
    float m_output = 0;
    float m_delta = 0;
    engine::Ref<IDeltaFunction> m_deltaFunction;
};

/// Passes its input on unchanged. The first float of the parameters is that input.
class InputNeuron final : public Neuron
{
public:
    NeuronType Type() const override { return NeuronType::Input; }
    // Follows the input at once. A value given to SetOutput is stored but not seen here.
    float Output() const override { return Input(); }
    void Init(int id, const engine::ValueList& parameters) override
    {
        Neuron::Init(id, parameters);
        SetInput(engine::PickByValue<float>(parameters));
    }
};

// Init creates a new delta object for each neuron and replaces one set earlier, so a different
// function must be set after Init.
template<NeuronType type, class DeltaOfType> class TrainableNeuron final : public Neuron
{
public:
    NeuronType Type() const override { return type; }
    void Init(int id, const engine::ValueList& parameters) override
    {
        Neuron::Init(id, parameters);
        SetDeltaFunction(engine::New<DeltaOfType>());
    }
};

using HiddenNeuron = TrainableNeuron<NeuronType::Hidden, DeltaHidden>;
using OutputNeuron = TrainableNeuron<NeuronType::Output, DeltaOutput>;

// Input and output are fixed at 1 whatever the setters store, so only the weight of a synapse can
// vary what it contributes.
class BiasNeuron final : public Neuron
{
public:
    NeuronType Type() const override { return NeuronType::Bias; }
    float Input() const override { return 1; }
    float Output() const override { return 1; }
};

struct NeuronFactory
{
    /// Makes input, hidden and output neurons; none for the other types.
    static engine::Ref<INeuron> Create(NeuronType type, int id, const engine::ValueList& initialData = {})
    {
        // Stays null for None and Bias, so callers must check the result before using it.
        engine::Ref<INeuron> neuron;
        if (type == NeuronType::Input)
            neuron = engine::New<InputNeuron>();
        else if (type == NeuronType::Hidden)
            neuron = engine::New<HiddenNeuron>();
        else if (type == NeuronType::Output)
            neuron = engine::New<OutputNeuron>();
        if (neuron)
            neuron->Init(id, initialData);
        return neuron;
    }
};
}
