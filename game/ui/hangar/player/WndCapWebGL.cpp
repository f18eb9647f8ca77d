/*
 * Turns a click on one of the two buttons into a request for another page, the social login or the
 * choice of platform, with the flag atOnce set. A click with a different index does nothing.
 */
#include "game/ui/hangar/player/WndCapWebGL.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndCapWebGL)

enum class WndCapWebGL::Button
{
    Social = 1,
    Platform = 2,
};

void WndCapWebGL::OnChildClick(const KELViewEventArgs& e)
{
    constexpr bool atOnce = true;
    if (e.IndexAs<Button>() == Button::Social)
        KELGUI::Event(KELEvent::LayoutRequest, {VNPage::SocialCapWebGL, atOnce});
    else if (e.IndexAs<Button>() == Button::Platform)
        KELGUI::Event(KELEvent::LayoutRequest, {VNPage::SelectPlatformCapWebGL, atOnce});
}
}
