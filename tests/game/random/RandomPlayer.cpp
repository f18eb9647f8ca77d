#include "tests/game/random/RandomPlayer.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Text.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr int finger = 1;

bool IsControl(const Ref<IPointerTarget>& target)
{
    const Ref<KELView> view = target.As<KELView>();
    return !view || view->Item() != KELItem::None || view->GetSet(KELAnimationEvent::MouseIn);
}

/// The server refuses to take more than the pressed control shows, and that fails the test. So the more purchases the
/// better.
bool HasPrice(const Ref<IPointerTarget>& target)
{
    const Ref<KELView> view = target.As<KELView>();
    return view && !PriceTag::On(*view).empty();
}

bool IsInReach(const SceneObject& object)
{
    const Vec2 pixel = PixelOf(object);
    if (pixel.x < 0 || pixel.y < 0 || pixel.x > float(Screen::Size().width) || pixel.y > float(Screen::Size().height))
        return false;
    const Ref<Graphic> hit = Pointers::HitAt(pixel);
    return hit && hit->Here().IsBelow(object);
}

/// Returns the object's path below its canvas and the start of its first text, without digits.
std::string NameOfControl(const SceneObject& control)
{
    constexpr size_t longestCaption = 12;
    std::string path, caption;
    for (const SceneObject* object = &control; !object->Get<Canvas>(); object = &*object->Parent())
        path = "/" + object->Name + path;
    if (const Ref<Text> text = control.GetBelow<Text>(Inactive::Skip))
        caption = text->Content();
    std::erase_if(caption, [](unsigned char letter) { return !std::isalpha(letter); });
    return path + " " + caption.substr(0, longestCaption);
}
}

RandomPlayer::RandomPlayer(
    uint64_t seed, std::function<void(double)> wait, std::function<void(const std::string&)> note)
    : m_random(seed),
      m_wait(std::move(wait)),
      m_note(std::move(note))
{
}

void RandomPlayer::UseMenu()
{
    if (Keyboard::WantsText() && m_random.Unit() < 0.7)
        return Type();
    constexpr Move moves[] = {{60, &RandomPlayer::ClickControl}, {6, &RandomPlayer::DoubleClick},
        {4, &RandomPlayer::ClickAnywhere}, {2, &RandomPlayer::HoldControl}, {2, &RandomPlayer::Hover},
        {5, &RandomPlayer::Drag}, {4, &RandomPlayer::TurnWheel}, {3, &RandomPlayer::GoBack},
        {4, &RandomPlayer::PressMenuKey}, {4, &RandomPlayer::SteerOn}, {8, &RandomPlayer::PressPadButton},
        {2, &RandomPlayer::TiltStick}};
    MakeOneOf(moves);
    m_wait(AnyOf({0.0, 0.1, 0.25, 0.25, 0.5, 0.5, 0.8, 1.5}));   // often shorter than the windows' animations
}

void RandomPlayer::Drive()
{
    constexpr Move moves[] = {{60, &RandomPlayer::SteerAndFire}, {15, &RandomPlayer::PressBattleKey},
        {8, &RandomPlayer::LookAround}, {6, &RandomPlayer::PressPadButton}, {5, &RandomPlayer::TiltStick},
        {5, &RandomPlayer::ClickWithFreedMouse}, {1, &RandomPlayer::GoBack}};
    MakeOneOf(moves);
}

void RandomPlayer::MakeOneOf(std::span<const Move> moves)
{
    int total = 0;
    for (const Move& move : moves)
        total += move.weight;
    int draw = m_random.Range(0, total);
    for (const Move& move : moves)
        if ((draw -= move.weight) < 0)
            return (this->*move.make)();
}

// Where to press

/// Falls back on any place of the screen when no control is in reach.
RandomPlayer::Target RandomPlayer::PickControl()
{
    std::multimap<double, std::pair<std::string, Ref<SceneObject>>> byRank;
    for (const Canvas* canvas : Canvas::All())
        for (const Ref<IPointerTarget>& target : canvas->Here().AllBelow<IPointerTarget>(Inactive::Skip))
            if (SceneObject& object = target.As<Component>()->Here(); IsControl(target))
            {
                const std::string name = NameOfControl(object);
                const double weight = (HasPrice(target) ? 5 : 1) / (1. + m_presses[name]);
                byRank.emplace(-std::log(1 - m_random.Unit()) / weight, std::pair(name, Ref(object)));
            }
    for (const auto& [rank, control] : byRank)
        if (const auto& [name, object] = control; IsInReach(*object))
        {
            ++m_presses[name];
            return {name, PixelOf(*object)};
        }
    return {"nothing in reach", AnyPixel()};
}

Vec2 RandomPlayer::AnyPixel()
{
    return {float(m_random.Range(0, Screen::Size().width)), float(m_random.Range(0, Screen::Size().height))};
}

// Devices

/// With a finger on a touch screen, else with the mouse.
void RandomPlayer::Touch(Vec2 pixel, bool isDown)
{
    if (App::IsTouch())
        return isDown ? Touches::Set(finger, pixel) : Touches::Lift(finger);
    Pointer::MoveTo(pixel);
    Pointer::Set(0, isDown);
}

void RandomPlayer::Tap(Vec2 pixel, double seconds)
{
    Touch(pixel, true);
    m_wait(seconds);
    Touch(pixel, false);
    m_wait(0);
}

bool RandomPlayer::Click(const SceneObject& object)
{
    if (!IsInReach(object))
        return false;
    m_note("click " + NameOfControl(object));
    Tap(PixelOf(object));
    return true;
}

void RandomPlayer::Press(Key key, double seconds)
{
    m_note("key " + NameOf(key));
    Keyboard::Set(key, true);
    Keyboard::Edit(key);
    m_wait(seconds);
    Keyboard::Set(key, false);
    m_wait(0);
}

void RandomPlayer::Press(PadButton button)
{
    m_note("gamepad " + NameOf(button));
    Gamepads::Set(button, true);
    m_wait(0.05);
    Gamepads::Set(button, false);
    m_wait(0.1);
}

// Moves

void RandomPlayer::ClickControl()
{
    const Target target = PickControl();
    m_note("click " + target.name);
    Tap(target.pixel);
}

void RandomPlayer::DoubleClick()
{
    const Target target = PickControl();
    m_note("double click " + target.name);
    Tap(target.pixel);
    m_wait(AnyOf({0.0, 0.1, 0.22}));   // the last is just above the delay that the interface enforces
    Tap(target.pixel);
}

void RandomPlayer::ClickAnywhere()
{
    const Vec2 pixel = AnyPixel();
    m_note(Format("click at {0}, {1}", pixel.x, pixel.y));
    Tap(pixel);
}

void RandomPlayer::HoldControl()
{
    const Target target = PickControl();
    m_note("hold " + target.name);
    Tap(target.pixel, 1.5);
}

void RandomPlayer::Hover()
{
    const Target target = PickControl();
    m_note("hover " + target.name);
    Pointer::MoveTo(target.pixel);
    m_wait(1);
}

void RandomPlayer::Drag()
{
    constexpr int steps = 5;
    const Target target = PickControl();
    const Vec2 end = AnyPixel();
    m_note(Format("drag {0} to {1}, {2}", target.name, end.x, end.y));
    for (int step = 0; step <= steps; ++step)
    {
        Touch(target.pixel + (end - target.pixel) * (float(step) / steps), true);
        m_wait(0.05);
    }
    Touch(end, false);
    m_wait(0);
}

void RandomPlayer::TurnWheel()
{
    const Target target = PickControl();
    const int notches = m_random.Range(-8, 6);
    m_note(Format("wheel {0} over {1}", notches, target.name));
    Pointer::MoveTo(target.pixel);
    Pointer::Turn(float(notches));
    m_wait(0.1);
}

void RandomPlayer::GoBack()
{
    if (m_random.Unit() < 0.7)
        Press(Key::Esc);
    else
        Press(PadButton::Start);
}

void RandomPlayer::PressMenuKey()
{
    using enum Key;
    if (m_random.Unit() < 0.7)
        Press(AnyOf({Left, Right, Up, Down, Enter, Space, Tab}));
    else
        Press(Key(m_random.Range(int(A), int(Count))));
}

/// As if no window had opened.
void RandomPlayer::SteerOn() { Press(AnyOf({Key::A, Key::D, Key::W, Key::S}), 0.3); }

void RandomPlayer::PressPadButton()
{
    using enum PadButton;
    for (int presses = m_random.Range(1, 5); presses > 0; --presses)
        Press(AnyOf({Up, Down, Left, Right}));
    Press(AnyOf({A, A, A, A, A, A, B, X, Y, Back, LeftStick, RightStick, LeftShoulder, RightShoulder}));
}

void RandomPlayer::TiltStick()
{
    const PadAxis axis = PadAxis(m_random.Range(0, int(PadAxis::Count)));
    const float tilt = AnyOf({-1.f, -0.5f, 0.5f, 1.f});
    m_note(Format("tilt {0} to {1}", NameOf(axis), tilt));
    Gamepads::Set(axis, axis >= PadAxis::LeftTrigger ? std::abs(tilt) : tilt);
    m_wait(m_random.Range(0.1f, 1.f));
    Gamepads::Set(axis, 0);
    m_wait(0);
}

void RandomPlayer::Type()
{
    const std::string texts[] = {"Rusty", "Driver 7", "a@example.org", "secret123", "250", "-1", "99999999999", " ",
        "Привет", "<b>x</color>", "{0} {", "'\";--%s\\", "UI_Ok", "sticker_wow", "🚗", std::string(300, 'W')};
    const std::string text = AnyOf(texts);
    m_note("type " + text.substr(0, 20));
    Keyboard::Type(text);
    m_wait(0.1);
    Press(AnyOf({Key::Enter, Key::Enter, Key::Enter, Key::Backspace, Key::Home, Key::Tab, Key::End}));
}

void RandomPlayer::SteerAndFire()
{
    if (App::IsTouch())
        return AnyOf({true, false}) ? Drag() : HoldControl();
    Pointer::Set(0, m_random.Unit() < 0.8);
    Press(AnyOf({Key::A, Key::D, Key::W, Key::W, Key::S}), m_random.Range(0.2f, 2.f));
    Pointer::Set(0, false);
}

void RandomPlayer::PressBattleKey()
{
    using enum Key;
    Press(AnyOf({Digit1, Digit2, Digit3, Digit4, Digit5, Tab, Enter, Space}), AnyOf({0.0, 0.5}));
}

void RandomPlayer::ClickWithFreedMouse()
{
    m_note("hold LeftAlt");
    Keyboard::Set(Key::LeftAlt, true);
    m_wait(0.1);
    ClickControl();
    Keyboard::Set(Key::LeftAlt, false);
    m_wait(0);
}

void RandomPlayer::LookAround()
{
    m_note("look around and zoom");
    Pointer::MoveBy(m_random.InDisc() * 300);
    Pointer::Turn(float(m_random.Range(-2, 3)));
    Pointer::Set(1, AnyOf({true, false}));
    m_wait(0.5);
    Pointer::Set(1, false);
}
