#pragma once

namespace KV
{
/// Leads from one neuron to another.
class ISynapce
{
public:
    virtual ~ISynapce() = default;

    virtual int InID() const = 0;
    virtual int OutID() const = 0;
    virtual float Weight() const = 0;
};
}
