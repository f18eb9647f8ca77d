/*
 * Reads the texts of an open window and puts the mouse on one of its objects. Both functions first
 * ask whether the window exists, since they go on to use its controller, and then search what lies
 * below it without the inactive objects. PointAt only moves the mouse; pressing is left to the
 * caller.
 */
#include "game/devtools/script/ScreenProbe.h"

#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV::ScreenProbe
{
Json VisibleTexts(KELWindow window)
{
    Json texts = Json::List();
    if (KELGUI::WindowExists(window))
        for (const Ref<Text>& text : KELGUI::GetWindowController(window)->Here().AllBelow<Text>(Inactive::Skip))
            if (text->IsLive() && !text->Content().empty())
                texts.Add(text->Content());
    return texts;
}

bool PointAt(KELWindow window, const std::string& name)
{
    if (!KELGUI::WindowExists(window))
        return false;
    // Names may repeat, so a match that is disabled, sliding or not ready for a press is passed
    // over and the search goes on. An object without a KELView counts as enabled.
    for (const Ref<LayoutRect>& rect : KELGUI::GetWindowController(window)->Here().AllBelow<LayoutRect>(Inactive::Skip))
        if (Ref<KELView> view = rect->Here().Get<KELView>(); rect->Here().Name == name &&
            (!view || view->IsEnabled()) && !Pointers::IsSliding(rect->Here()) && DeliberatePress::Counts(rect->Here()))
        {
            Vec2 middle = rect->Rect().Centre();
            Vec3 place = rect->Here().ToWorld({middle.x, middle.y, 0});
            // World units become pixels: at 1.5 units per pixel, a world x of 300 is pixel 200.
            Pointer::MoveTo(Vec2{place.x, place.y} / rect->TheCanvas()->UnitsPerPixel());
            return true;
        }
    return false;
}
}
