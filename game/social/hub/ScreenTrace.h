#pragma once

#include "game/core/log/ILogger.h"
#include "game/interfaces/ui/KELGUI.h"

namespace KV
{
/// Adds a line to the on-screen debug text, for devices whose log is hard to reach. A line that is not forced appears
/// in development runs only. Lines written before the interface exists are dropped.
inline void TraceOnScreen(const std::string& line, bool force = true)
{
    if (KELGUI::ManagerExists())
        KELGUI::Debug(line, "", force);
}

/// Writes a line to the log and one on the screen, if the log takes lines of this level.
inline void Trace(ILogger& log, ILogger::LogLevel level, const std::string& line, const std::string& onScreen)
{
    if (!log.IsEnabled(level))
        return;
    log.Write(level, line);
    TraceOnScreen(onScreen);
}
}
