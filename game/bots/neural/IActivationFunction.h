#pragma once

namespace KV
{
class IActivationFunction
{
public:
    virtual ~IActivationFunction() = default;

    virtual float Calculate(float input) const = 0;
    virtual float Derivative(float output) const = 0;   // from the function's own result
};
}
