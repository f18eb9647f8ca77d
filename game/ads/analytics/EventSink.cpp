/*
 * Writes settings and events to the log as text, and then raises EventSent with an event's
 * untouched values.
 */
#include "game/ads/analytics/EventSink.h"

#include "game/core/log/ILogger.h"

using namespace engine;

namespace KV
{
std::string EventSink::Listed(const Values& values)
{
    std::string text;
    // Only the exact name "key" is masked: key=abc and debug=true become "key=***, debug=true".
    for (const auto& [name, value] : values)
        text += (text.empty() ? "" : ", ") + name + "=" + (name == "key" ? "***" : value);
    return text;
}

void EventSink::Configure(const Values& settings) { m_logger->Verbose("Analytics settings: " + Listed(settings)); }

void EventSink::Send(const std::string& name, const Values& values)
{
    m_logger->Log("Analytics event {0}: {1}", name, Listed(values));
    EventSent(name, values);
}
}
