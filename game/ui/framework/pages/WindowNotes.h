#pragma once

#include "engine/base/Object.h"
#include "game/interfaces/ui/WindowShowCause.h"

namespace KV
{
class IUIStatistics;

/// What certain windows tell all others. They write it when it changes, also when they close.
struct WindowNotes
{
    int tutorialID = -1;   // the element that the hangar's tutorial waits for
    bool chatOpened = false;   // the player types into the battle's chat
    engine::Ref<IUIStatistics> statContent;   // whose statistics were shown last
    WindowShowCause unitSelectionCause = WindowShowCause::None;   // why the choice of a vehicle is open
};
}
