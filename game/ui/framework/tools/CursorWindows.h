#pragma once

#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"

namespace KV
{
/// Returns whether a window is open that needs the cursor in battle.
inline bool CursorWindowExists()
{
    return KELGUI::WindowExists(KELWindow::EndBattle) || KELGUI::WindowExists(KELWindow::UnitSelection) ||
        KELGUI::WindowExists(KELWindow::Settings) || KELGUI::WindowExists(KELWindow::MessageBox);
}
}
