#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/bots/neural/INeuronLayer.h"
#include "game/bots/neural/INeuronNet.h"
#include "game/bots/neural/ISynapce.h"
#include "game/bots/neural/Neuron.h"

namespace KV
{
class Synapce final : public engine::Object, public virtual ISynapce
{
public:
    Synapce(int inId, int outId, float weight) : m_inId(inId), m_outId(outId), m_weight(weight) {}

    int InID() const override { return m_inId; }   // the neuron that it leaves
    int OutID() const override { return m_outId; }   // the neuron that it feeds
    float Weight() const override { return m_weight; }

private:
    int m_inId;
    int m_outId;
    float m_weight;
};

class NeuronLayer final : public engine::Object, public virtual INeuronLayer
{
public:
    explicit NeuronLayer(NeuronType type) : m_type(type) {}

    NeuronType Type() const override { return m_type; }
    const std::vector<int>& Neurons() const override { return m_neurons; }
    void AddNeuron(int id) override { m_neurons.push_back(id); }

private:
    NeuronType m_type;
    std::vector<int> m_neurons;
};

/// A demonstration net of two inputs, two hidden neurons and one output. It runs one forward pass when it starts, and
/// logs the outputs and the error. No bot uses it.
class NeuronNet final : public engine::Component, public virtual INeuronNet
{
public:
    void StepStart() override { Calculate(); }
    /// Inputs are never reset, so they accumulate over repeated passes.
    void Calculate() override;
    void CalculateLayer(NeuronType type);

    void Init();
    void InitNeurons();
    void InitSynapces();
    /// The layer type None stands for the neuron's own type.
    void AddNeuron(engine::Ref<INeuron> neuron, NeuronType layerType = NeuronType::None);
    void AddToDictionary(engine::Ref<INeuron> neuron);
    void AddToLayer(const INeuron& neuron, NeuronType layerType);
    void AddSynapce(engine::Ref<ISynapce> synapse) { m_synapces[synapse->InID()].push_back(synapse); }
    engine::Ref<INeuron> GetNeuronById(int id) const { return m_neurons.Get(id); }

private:
    engine::Ref<IActivationFunction> m_activationFunction;
    engine::Ref<INeuronError> m_error;
    engine::OrderedMap<int, engine::Ref<INeuron>> m_neurons;
    engine::OrderedMap<int, std::vector<engine::Ref<ISynapce>>> m_synapces;   // by the neuron that they leave
    engine::OrderedMap<NeuronType, engine::Ref<INeuronLayer>> m_neuronLayers;
    bool m_inited = false;
    std::vector<float> m_results;   // of each pass so far
};
}
