/*
 * Drops analytics events and level reports; nothing is stored for sending later.
 */
#pragma once

#include "game/interfaces/ads/IFireBase.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInFireBase final : public StandIn<IFireBase>
{
public:
    void SendEvent(EventUniversalAnalitic event) override {}
    void TrackLevelAchieved(int playerID, int level) override {}
};
}
