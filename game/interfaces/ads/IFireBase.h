#pragma once

namespace KV
{
enum class EventUniversalAnalitic : int;

class IFireBase
{
public:
    virtual ~IFireBase() = default;

    virtual void SendEvent(EventUniversalAnalitic event) = 0;
    virtual void TrackLevelAchieved(int playerID, int level) = 0;
};
}
