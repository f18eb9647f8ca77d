/*
 * Answers a press with a SettingsChanged event that names the graphics page and the full-screen
 * setting. It carries no wanted state and ignores where the press fell.
 */
#include "game/settings/windows/WEBGLButton.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WEBGLButton)

void WEBGLButton::PointerPressed(Vec2)
{
    KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::GraphicsAndControlling, GameSettingsParameter::FullScreen});
}
}
