#pragma once

#include "engine/base/Value.h"

namespace engine
{
/// A component with replicated state: the owner of its view writes it, and all other clients read it.
class IStateSource
{
public:
    virtual ~IStateSource() = default;
    virtual void WriteState(ValueList& out) = 0;
    virtual void ReadState(const ValueList& in) = 0;
};
}
