/*
 * Sends either an event from a fixed list or a player's new level.
 */
#pragma once

namespace KV
{
enum class EventUniversalAnalitic : int;

/// An analytics service.
class IFireBase
{
public:
    virtual ~IFireBase() = default;

    virtual void SendEvent(EventUniversalAnalitic event) = 0;
    virtual void TrackLevelAchieved(int playerID, int level) = 0;
};
}
