#pragma once

#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IOffersController.h"

namespace KV
{
/// Watches the end times of the bank's offers, and sends OfferClosed when the earliest has passed.
class OffersController final : public NodeSenderBase, public virtual IOffersController
{
public:
    /// An end time of 0 or in the past is ignored.
    void StartOrUpdateTimer(int endTime) override;
    /// Watches the end times that it knows, unless it does so already.
    void StartTimer();
    void Reaction(Message, engine::Params&) override {}

private:
    engine::Routine Watch();

    std::set<int> m_endTimes;
    engine::Run m_watch;
};
}
