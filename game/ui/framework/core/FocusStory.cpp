#include "game/ui/framework/core/FocusStory.h"

#include "engine/scene/SceneObject.h"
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

void FocusStory::Enter(const std::vector<KELWindow>& screen)
{
    m_screen = screen;
    const auto last = std::ranges::find(m_steps, screen, &Step::screen);
    if (last != m_steps.end())
        m_steps.erase(m_steps.begin(), last);
}

void FocusStory::Remember(const VNController& control)
{
    const Step step{m_screen, PathOf(control)};
    std::erase(m_steps, step);
    m_steps.insert(m_steps.begin(), step);
}

FocusStory::Controllers FocusStory::Find(const Controllers& among) const
{
    std::map<std::string, Ref<VNController>> controls;
    for (const Ref<VNController>& control : among)
        controls[PathOf(*control)] = control;
    Controllers found;
    for (const Step& step : m_steps)
        if (step.screen == m_screen && controls.contains(step.control))
            found.push_back(controls[step.control]);
    return found;
}
}
