/*
 * Builds a small fixed net and runs forward passes through it. The first pass creates the neurons,
 * the weighted synapses and the functions; each pass then activates one layer after another and
 * pushes the weighted outputs into the neurons they feed, so the layers must run from input to
 * output. The output neuron's result is stored per pass, and the error covers all stored results.
 */
#include "game/bots/neural/NeuronNet.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NeuronNet)

namespace
{
// InitSynapces names this neuron by a literal 4, so the two must change together.
constexpr int outputNeuronId = 4;
constexpr float idealOutput = 1;
}

void NeuronNet::Calculate()
{
    Init();
    for (NeuronType type : {NeuronType::Input, NeuronType::Hidden, NeuronType::Output})
        CalculateLayer(type);
    for (const auto& [id, neuron] : m_neurons)
        Log::Info(Format("Result: {0}", neuron->Output()));
    m_results.push_back(GetNeuronById(outputNeuronId)->Output());
    Log::Info(Format("Error: {0}", m_error->Calculate(idealOutput, m_results)));
}

void NeuronNet::CalculateLayer(NeuronType type)
{
    if (!m_neuronLayers.Has(type))
        return;
    for (int id : m_neuronLayers.At(type)->Neurons())
    {
        INeuron& neuron = *GetNeuronById(id);
        // Input neurons go through the activation function too: an input of 1 leaves the sigmoid
        // as about 0.73.
        neuron.SetOutput(m_activationFunction->Calculate(neuron.Input()));
        // Adding to the input lets several synapses sum up: outputs of 0.73 and 0.5 from neurons 0
        // and 1 add 0.45 * 0.73 + 0.12 * 0.5, about 0.39, to neuron 2.
        for (const Ref<ISynapce>& synapse : m_synapces.Get(id))
            if (Ref<INeuron> fed = GetNeuronById(synapse->OutID()))
                fed->SetInput(fed->Input() + synapse->Weight() * neuron.Output());
    }
}

void NeuronNet::Init()
{
    // The exchange sets the flag and returns its old value, so later calls leave here. Building
    // again would append each synapse a second time.
    if (std::exchange(m_inited, true))
        return;
    InitNeurons();
    InitSynapces();
    m_activationFunction = New<Sigmoid>();
    m_error = New<MSE>();
}

void NeuronNet::InitNeurons()
{
    AddNeuron(NeuronFactory::Create(NeuronType::Input, 0, {1.f}));
    AddNeuron(NeuronFactory::Create(NeuronType::Input, 1, {0.f}));
    AddNeuron(NeuronFactory::Create(NeuronType::Hidden, 2));
    AddNeuron(NeuronFactory::Create(NeuronType::Hidden, 3));
    AddNeuron(NeuronFactory::Create(NeuronType::Output, outputNeuronId));
}

void NeuronNet::InitSynapces()
{
    constexpr std::tuple<int, int, float> synapses[] = {
        {0, 2, 0.45f}, {0, 3, 0.78f}, {1, 2, 0.12f}, {1, 3, 0.13f}, {2, 4, 1.5f}, {3, 4, -2.3f}};
    for (auto [from, to, weight] : synapses)
        AddSynapce(New<Synapce>(from, to, weight));
}

void NeuronNet::AddNeuron(Ref<INeuron> neuron, NeuronType layerType)
{
    AddToDictionary(neuron);
    // If the id was already taken, the lookup yields the earlier neuron, and the newcomer must not
    // list that id in a layer again.
    if (GetNeuronById(neuron->ID()) == neuron)
        AddToLayer(*neuron, layerType);
}

void NeuronNet::AddToDictionary(Ref<INeuron> neuron)
{
    if (!m_neurons.Add(neuron->ID(), neuron))
        Log::Error("Net already containd neuron with id: " + std::to_string(neuron->ID()), this);
}

void NeuronNet::AddToLayer(const INeuron& neuron, NeuronType layerType)
{
    NeuronType type = layerType == NeuronType::None ? neuron.Type() : layerType;
    // Relies on Add keeping a layer that is already there; replacing it would lose the ids
    // gathered so far.
    m_neuronLayers.Add(type, New<NeuronLayer>(type));
    m_neuronLayers.At(type)->AddNeuron(neuron.ID());
}
}
