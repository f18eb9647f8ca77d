/*
 * Passes a few game events on to the sink and writes the rest only to the log. StepStart
 * configures the sink if its dependencies are available, and SendEvent drops events until that has
 * happened. Levels and logins have their own methods, which log first and then send.
 */
#include "game/ads/analytics/FireBaseController.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/ads/analytics/EventSink.h"
#include "game/interfaces/ads/EventUniversalAnalitic.h"

using namespace engine;

namespace KV
{
void FireBaseController::StepStart()
{
    // Otherwise m_firebaseInitialized isn't set here, and SendEvent keeps returning early.
    if (m_sink->dependencies == DependencyStatus::Available)
        Initialize();
    else
        Log::Error("Could not resolve all Firebase dependencies: " + NameOf(m_sink->dependencies));
}

/// All installations share one user id, so no player can be told from another.
void FireBaseController::Initialize()
{
    Log::Info("Enabling data collection.");
    Log::Info("Set user properties.");
    m_sink->Configure({{"collection", "true"}, {"signUpMethod", "Google"}, {"userId", "player"},
        {"minimumSessionSeconds", "10"}, {"sessionTimeoutMinutes", "30"}});
    m_firebaseInitialized = true;
}

void FireBaseController::SendEvent(EventUniversalAnalitic event)
{
    if (!m_firebaseInitialized)
        return;
    Log::Info("HS: FireBase.SendEvent: " + NameOf(event));
    // Of the events that come this way, just this one reaches the sink; the others end in the log
    // line above.
    if (event == EventUniversalAnalitic::OpenWebPageClanInfo)
        m_sink->Send(NameOf(event));
}

// The player id is ignored, so the event carries the level alone.
void FireBaseController::TrackLevelAchieved(int, int level)
{
    Log::Info(Format("HS: FireBase.SendEvent: {0}; level: {1}", EventUniversalAnalitic::LevelUpUser, level));
    SendLevel(level);
}

void FireBaseController::SendLevel(int level)
{
    m_sink->Send(NameOf(EventUniversalAnalitic::LevelUpUser), {{"level", std::to_string(level)}});
}

void FireBaseController::SendLogin() { m_sink->Send(NameOf(EventUniversalAnalitic::Login)); }

void FireBaseController::AnalyticsLogin()
{
    Log::Info("Logging a login event.");
    SendLogin();
}

void FireBaseEmpty::AnalyticsLogin()
{
    Log::Info("HS: Logging a login event.");
    SendLogin();
}
}
