/*
 * Describes a layer as a type and neuron ids, not the neurons themselves.
 */
#pragma once

#include <vector>

namespace KV
{
enum class NeuronType : int;

class INeuronLayer
{
public:
    virtual ~INeuronLayer() = default;

    virtual NeuronType Type() const = 0;
    virtual const std::vector<int>& Neurons() const = 0;   // ids
    virtual void AddNeuron(int id) = 0;
};
}
