/*
 * Lets callers run a net without knowing its class.
 */
#pragma once

namespace KV
{
class INeuronNet
{
public:
    virtual ~INeuronNet() = default;

    virtual void Calculate() = 0;
};
}
