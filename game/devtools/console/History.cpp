/*
 * Turns history entries into marked-up lines that begin with the local time of their creation.
 */
#include "game/devtools/console/History.h"

#include "engine/scene/World.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/text/TextTools.h"

using namespace engine;

namespace KV
{
History::History(std::string message) : m_message(std::move(message)), m_dateTime(Time().LocalNow()) {}

std::string History::DateFormat() const { return FormatString("[" + GetTimeString(m_dateTime) + "] ", "color:cyan"); }

std::string HistoryCheat::HistoryString() const
{
    // A typed line is escaped so that tags in it show as text; a logged message keeps its markup.
    return DateFormat() + EscapeMarkup(Message()) +
        (m_isOk ? FormatString(" - done", "color:green") : FormatString(" - not found!", "color:red"));
}

std::string HistoryLog::HistoryString() const
{
    return DateFormat() + Message() +
        (m_contextName.empty() ? "" : " from " + FormatString(m_contextName, "color:yellow"));
}

std::vector<std::string> HistoryLog::Stack(size_t startIndex) const
{
    // A start of 5 leaves the last 2 lines of a stack of 7, and nothing of one of 5.
    if (!showStack || startIndex >= m_stack.size())
        return {};
    return {m_stack.begin() + startIndex, m_stack.end()};
}
}
