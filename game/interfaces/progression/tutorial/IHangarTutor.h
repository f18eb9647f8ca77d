#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Leads a new player through the hangar.
class IHangarTutor : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void Begin() = 0;
};
}
