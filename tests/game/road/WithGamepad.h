#pragma once

#include "engine/input/Gamepads.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Selectable.h"
#include "tests/game/road/RoadTest.h"

/// Returns the middle of an element of the interface, in screen pixels.
inline engine::Vec2 PixelOf(const engine::SceneObject& object)
{
    engine::LayoutRect& rect = *object.Get<engine::LayoutRect>();
    const engine::Vec3 middle = rect.OnCanvas().Centre();
    return engine::Vec2{middle.x, middle.y} / rect.TheCanvas()->UnitsPerPixel();
}

/// Adds the buttons of a gamepad to a RoadTest.
template<class Test> class WithGamepad : public Test
{
protected:
    bool movesWithStick = false;   // MoveFocusTo flicks the left stick instead

    /// Presses and releases it, and waits for `seconds`.
    void PressPad(engine::PadButton button, double seconds = 0.2)
    {
        engine::Gamepads::Set(button, true);
        this->Run(0.1);
        engine::Gamepads::Set(button, false);
        this->Run(seconds);
    }

    /// Pushes the left stick and lets it go.
    void FlickStick(engine::Vec2 heading)
    {
        for (engine::Vec2 position : {heading, engine::Vec2()})
        {
            engine::Gamepads::Set(engine::PadAxis::LeftX, position.x);
            engine::Gamepads::Set(engine::PadAxis::LeftY, position.y);
            this->Run(0.1);
        }
    }

    /// Presses the direction buttons until the focus is on the control that holds this object. Throws when it
    /// can't get there.
    void MoveFocusTo(const engine::SceneObject& control)
    {
        using namespace engine;
        constexpr int mostPresses = 400;
        constexpr std::pair<PadButton, Vec2> directions[] = {{PadButton::Up, {0, 1}}, {PadButton::Down, {0, -1}},
            {PadButton::Left, {-1, 0}}, {PadButton::Right, {1, 0}}};
        std::map<std::pair<const SceneObject*, PadButton>, int> tries;
        const Ref<SceneObject> alive = control.Get<LayoutRect>()->Here();
        const std::string name = control.Name;
        std::set<std::string> visited;
        for (int press = 0; press < mostPresses && alive && Selection::Current(); ++press)
        {
            const SceneObject& focus = Selection::Current()->Here();
            if (&focus == &control || control.IsBelow(focus))
                return;
            visited.insert(focus.Parent()->Name + "/" + focus.Name);
            // Up and down come first, since a slider takes left and right for itself.
            const Vec2 way = (PixelOf(control) - PixelOf(focus)) * Vec2{1, 10};
            const auto [button, heading] = std::ranges::min(directions, {}, [&](const auto& direction) {
                return std::pair(tries[{&focus, direction.first}], -Dot(way, direction.second));
            });
            ++tries[{&focus, button}];
            if (movesWithStick)
                FlickStick(heading);
            else
                PressPad(button);
        }
        throw std::runtime_error("the focus doesn't reach " + name + ", only " + testing::PrintToString(visited));
    }
};
