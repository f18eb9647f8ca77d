#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/StaticType.h"

namespace KV
{
/// A service that can be registered in the StaticContainer.
class IStatic : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool IsEmpty() const = 0;
    virtual KV::StaticType StaticType() const = 0;   // the key under which it registers
    virtual void SaveInstance() = 0;   // registers
    virtual void DeleteInstance() = 0;
};
}
