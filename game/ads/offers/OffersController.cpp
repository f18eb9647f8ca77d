/*
 * Keeps a set of offer end times and looks at it once a second while it has entries. The routine
 * ends with the last entry, and the next accepted end time starts it again.
 */
#include "game/ads/offers/OffersController.h"

#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(OffersController)

void OffersController::StartOrUpdateTimer(int endTime)
{
    if (endTime < GameData::CorrectedCurrentTimeStamp())
        return;
    // The time goes in before the routine starts, since Watch ends at once on an empty set. The
    // set also merges equal end times.
    m_endTimes.insert(endTime);
    StartTimer();
}

void OffersController::StartTimer()
{
    if (!m_watch.IsRunning())
        m_watch = RunRoutine(Watch());
}

Routine OffersController::Watch()
{
    while (!m_endTimes.empty())
    {
        co_await Seconds(1);
        const double now = GameData::CorrectedCurrentTimeStamp();
        // Several times that pass within one tick give a single event: with 100 and 101 stored and
        // now at 102, both go and OfferClosed is sent once.
        if (std::erase_if(m_endTimes, [now](int endTime) { return endTime < now; }) > 0)
            Event(Message::OfferClosed);
    }
}
}
