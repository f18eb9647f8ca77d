#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// A change of parameters that acts over time.
class IImpact
{
public:
    virtual ~IImpact() = default;

    virtual void Begin(const engine::ValueList& parameters) = 0;
    virtual void Apply() = 0;
    virtual void End() = 0;
};
}
