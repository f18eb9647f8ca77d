#pragma once

#include <vector>

namespace KV
{
/// How far the results of a net are off the ideal.
class INeuronError
{
public:
    virtual ~INeuronError() = default;

    virtual float Calculate(float ideal, const std::vector<float>& results) const = 0;
};
}
