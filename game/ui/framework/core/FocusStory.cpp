#include "game/ui/framework/core/FocusStory.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Selectable.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
namespace
{
/// The rows of a list have the same name, so each also has its number.
std::string PathOf(const VNController& control)
{
    std::string path;
    for (Ref<SceneObject> above = control.Here(); above; above = above->Parent())
    {
        const Ref<KELView> view = above->Get<KELView>();
        if (view && view->Type() == KELViewType::Window)
            return above->Name + path;
        path = "/" + above->Name + std::to_string(above->SiblingIndex()) + path;
    }
    return path;
}
}

bool FocusStory::Enter(const Screen& screen)
{
    const bool isSame = screen == Present();
    const auto earlier = std::ranges::find(m_steps, screen, &Step::screen);
    const bool isKnown = earlier != m_steps.end();
    if (isKnown)
        m_steps.erase(earlier + 1, m_steps.end());
    else
        m_steps.push_back({screen, {{Last().control}}});

    // Whatever has opened a pop-up has the frame after it. But a page that has opened anew has new panels.
    std::vector<Place>& places = m_steps.back().places;
    const auto isGone = [=](const Place& place) {
        const bool isDestroyed = !place.panel || place.panel->IsDying();
        return isDestroyed ? isSame : !place.panel->IsActiveInTree();
    };
    while (places.size() > 1 && isGone(places.back()))
        places.pop_back();
    return isKnown && !isSame;
}

bool FocusStory::WasOn(const VNController& control) const { return PathOf(control) == Last().control; }

void FocusStory::Remember(const Selectable& focus)
{
    const Ref<SceneObject> panel = focus.Here().Parent();
    std::vector<Place>& places = m_steps.back().places;
    std::erase_if(places, [&](const Place& place) { return !place.panel || place.panel == panel; });
    const Ref<VNController> control = focus.Here().GetAbove<VNController>();
    places.push_back({control ? PathOf(*control) : "", panel, focus.Rect().OnCanvas().Centre()});
}
}
