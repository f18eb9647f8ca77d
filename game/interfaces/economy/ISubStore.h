#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IStore;

/// A part of the store: vehicles, consumables or modules. The store forwards every message to it.
class ISubStore : public virtual ISubscriber
{
public:
    virtual void Init(IStore& store) = 0;
};
}
