#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/WindowShowCause.h"

namespace KV
{
class IUIStatistics;

/// State that certain windows share with all others. The window named with each value writes it through
/// NIMBOManager::Notes().
struct WindowNotes
{
    int tutorialID = -1;   // WndTutorial: the element that the hangar's tutorial waits for
    bool canLessonWait = false;   // WndTutorial: Esc puts its lesson off
    bool chatOpened = false;   // WndBattleChat: its panel is open
    bool coachWaits = false;   // WndBattleTutorialTask: a click ends its line
    engine::Ref<IUIStatistics> statContent;   // WndStat: whose statistics were shown last
    WindowShowCause unitSelectionCause = WindowShowCause::None;   // WndUnitSelection: why it is open
};
}
