#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IFireBase.h"

namespace KV
{
class EventSink;
enum class EventUniversalAnalitic : int;

/// The analytics service: hears of new levels, and of the opening of a clan's web page.
class FireBaseController : public NodeSenderBase, public virtual IFireBase
{
public:
    void SendEvent(EventUniversalAnalitic event) override;
    void TrackLevelAchieved(int playerID, int level) override;
    virtual void AnalyticsLogin();

    void StepStart() override;

protected:
    void SendLevel(int level);
    void SendLogin();

private:
    void Initialize();

    bool m_firebaseInitialized = false;
    engine::Injected<EventSink> m_sink{"analytics"};
};

/// The same service with fewer log lines. It is not bound in this build.
class FireBaseEmpty final : public FireBaseController
{
public:
    void TrackLevelAchieved(int, int level) override { SendLevel(level); }
    void AnalyticsLogin() override;
};
}
