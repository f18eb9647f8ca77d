#pragma once

#include "engine/base/Value.h"

namespace engine
{
/// A component whose state the other clients follow: the owner of its view writes, all others read the same values.
class IStateSource
{
public:
    virtual ~IStateSource() = default;
    virtual void WriteState(ValueList& out) = 0;
    virtual void ReadState(const ValueList& in) = 0;
};
}
