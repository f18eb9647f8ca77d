#include "game/ads/analytics/FireBaseController.h"

#include "game/ads/analytics/EventSink.h"
#include "game/interfaces/ads/EventUniversalAnalitic.h"

using namespace engine;

namespace KV
{
/// All installations share one user id, so no player can be told from another.
void FireBaseController::StepStart()
{
    m_sink->Configure({{"userId", "player"}, {"minimumSessionSeconds", "10"}, {"sessionTimeoutMinutes", "30"}});
    m_firebaseInitialized = true;
}

void FireBaseController::SendEvent(EventUniversalAnalitic event)
{
    if (m_firebaseInitialized && event == EventUniversalAnalitic::OpenWebPageClanInfo)
        m_sink->Send(NameOf(event));
}

void FireBaseController::TrackLevelAchieved(int, int level)
{
    m_sink->Send(NameOf(EventUniversalAnalitic::LevelUpUser), {{"level", std::to_string(level)}});
}

void FireBaseController::AnalyticsLogin() { m_sink->Send(NameOf(EventUniversalAnalitic::Login)); }
}
