#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Sends OfferClosed when the earliest of the offers has run out.
class IOffersController : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void StartOrUpdateTimer(int endTime) = 0;   // Unix seconds
};
}
