#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
class Selectable;
}

namespace KV
{
class VNController;
enum class KELWindow : int;

/// Where a gamepad's frame was on each screen that has led to the present one. So whatever opens a page or a window has
/// the frame again after it.
class FocusStory
{
public:
    using Screen = std::set<KELWindow>;   // the windows in which the frame can be

    struct Place
    {
        std::string control;   // its path in the window, since it may be made anew
        engine::Ref<engine::SceneObject> panel = {};   // around it
        engine::Vec3 middle = {};   // of it, on the canvas
    };

    /// Returns whether the player comes back to this screen. What came after it is then forgotten.
    bool Enter(const Screen& screen);
    const Screen& Present() const { return m_steps.back().screen; }
    const Place& Last() const { return m_steps.back().places.back(); }
    bool WasOn(const VNController& control) const;
    void Remember(const engine::Selectable& focus);
    /// The control does something else now. What is near it still counts.
    void ForgetControl() { m_steps.back().places.back().control.clear(); }

private:
    struct Step
    {
        Screen screen;
        std::vector<Place> places{{}};   // one in each panel, the latest last
    };
    std::vector<Step> m_steps{{}};   // the present one is the last
};
}
