#pragma once

#include "engine/base/maths/Random.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Key.h"
#include "engine/scene/SceneObject.h"

/// Presses whatever is on the screen, with mouse, keyboard, gamepad and fingers. It knows nothing of the game's rules.
class RandomPlayer
{
public:
    /// `wait` runs the game for so many seconds, at least one frame. `note` gets each press before it is made.
    RandomPlayer(uint64_t seed, std::function<void(double)> wait, std::function<void(const std::string&)> note);

    /// One press in a menu, and the pause after it. Controls that were pressed least are the most likely, and those
    /// with a price.
    void UseMenu();
    /// One move in a battle.
    void Drive();

    /// Returns false, without a click, when something else covers the object.
    bool Click(const engine::SceneObject& object);
    void Press(engine::Key key, double seconds = 0);

private:
    struct Move
    {
        int weight;
        void (RandomPlayer::*make)();
    };
    struct Target
    {
        std::string name;
        engine::Vec2 pixel;
    };

    void MakeOneOf(std::span<const Move> moves);
    Target PickControl();
    engine::Vec2 AnyPixel();
    template<class T, size_t N> const T& AnyOf(const T (&choices)[N]) { return choices[m_random.Range(0, int(N))]; }
    void Touch(engine::Vec2 pixel, bool isDown);
    void Tap(engine::Vec2 pixel, double seconds = 0);
    void Press(engine::PadButton button);

    void ClickControl();
    void DoubleClick();
    void ClickAnywhere();
    void HoldControl();
    void Hover();
    void Drag();
    void TurnWheel();
    void GoBack();
    void PressMenuKey();
    void SteerOn();
    void PressPadButton();
    void TiltStick();
    void Type();
    void SteerAndFire();
    void PressBattleKey();
    void ClickWithFreedMouse();
    void LookAround();

    engine::Random m_random;
    std::function<void(double)> m_wait;
    std::function<void(const std::string&)> m_note;
    std::map<std::string, int> m_presses;   // by the control's name
};
