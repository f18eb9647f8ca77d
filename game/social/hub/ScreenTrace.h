#pragma once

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
}
