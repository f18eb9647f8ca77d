/*
 * Starts a net's calculation; Calculate itself passes no input or result.
 */
#pragma once

namespace KV
{
class INeuronNet
{
public:
    virtual void Calculate() = 0;
};
}
