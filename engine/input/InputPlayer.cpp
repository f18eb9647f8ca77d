/*
 * Turns the texts of the action maps into functions that read a device, and evaluates them once a
 * frame into a value, a press and a release for each action. Load builds the bindings; BeginFrame
 * then reads them, after the devices have begun their frame. The reading methods return what was
 * stored, so they agree within a frame unless SwitchMaps recomputes the values. At the end of a
 * frame's update it also decides which kind of device the player is using.
 */
#include "engine/input/InputPlayer.h"

#include "engine/base/App.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/input/MouseStick.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{
constexpr float heldFrom = 0.5f;   // how far an axis must go to count as a button

// The sign doesn't matter: an axis at -0.7 is as much down as one at 0.7.
bool IsDown(float value) { return std::abs(value) >= heldFrom; }

/// Action sources that are neither keys nor gamepad controls.
const std::map<std::string_view, float (*)()> mouseSources = {
    {"MouseLeft", [] { return float(Pointer::Held(0) && !App::IsTouch()); }},   // there the mouse is a finger
    {"MouseRight", [] { return float(Pointer::Held(1)); }},
    {"MouseMiddle", [] { return float(Pointer::Held(2)); }},
    {"MouseWheel", [] { return Pointer::Wheel(); }},
    {"MouseX", [] { return Pointer::Movement().x; }},
    {"MouseY", [] { return Pointer::Movement().y; }},
    {"MouseStickX", [] { return MouseStick::Value().x; }},
    {"MouseStickY", [] { return MouseStick::Value().y; }},
};

std::optional<Key> KeyOf(std::string_view name)
{
    // An enumerator can't begin with a digit, so "3" is looked up as "Digit3".
    bool isDigit = name.size() == 1 && name[0] >= '0' && name[0] <= '9';
    return Parse<Key>(isDigit ? "Digit" + std::string(name) : std::string(name));
}

bool IsOnGamepad(std::string_view source) { return source.starts_with("Pad") && !KeyOf(source); }   // not "PadEnter"

std::string SignOn(std::string_view source)
{
    static const std::map<std::string_view, std::string> padSigns = {
        {"PadLeftShoulder", "LB"}, {"PadRightShoulder", "RB"}, {"PadLeftTrigger", "LT"}, {"PadRightTrigger", "RT"}};
    if (auto sign = padSigns.find(source); sign != padSigns.end())
        return sign->second;
    // Keys come before the cut of "Pad", so "PadEnter" gets its key's sign, while "PadA" becomes
    // "A". Other names, such as "MouseLeft", stay whole.
    if (const std::optional<Key> key = KeyOf(source))
        return Keyboard::SignOf(*key);
    return std::string(source.substr(source.starts_with("Pad") ? 3 : 0));
}
}

InputPlayer& InputPlayer::Get()
{
    static Global<Owned<InputPlayer>> player;
    if (!*player)
        player = MakeOwned<InputPlayer>();
    return **player;
}

// Reading

const InputPlayer::State* InputPlayer::Find(std::string_view action) const
{
    auto found = m_actions.find(action);
    return found == m_actions.end() ? nullptr : &found->second;
}

bool InputPlayer::Held(std::string_view action) const { return IsDown(Axis(action)); }

bool InputPlayer::Pressed(std::string_view action) const
{
    const State* state = Find(action);
    // SwitchMaps can change the value after isPressed was set. Testing it again makes a press
    // vanish at once when its category goes off.
    return state && state->isPressed && IsDown(state->value);
}

bool InputPlayer::Released(std::string_view action) const
{
    const State* state = Find(action);
    return state && state->isReleased;
}

float InputPlayer::Axis(std::string_view action) const
{
    const State* state = Find(action);
    return state ? state->value : 0;
}

std::string InputPlayer::SignOf(std::string_view action, DeviceKind device) const
{
    // The first binding of that kind of device wins, in the order of the maps, even if its
    // category is off. What isn't on a gamepad counts as keyboard and mouse.
    if (const State* state = Find(action))
        for (const Binding& binding : state->bindings)
            if (IsOnGamepad(binding.name) == (device == DeviceKind::Gamepad))
                return SignOn(binding.name);
    return "";
}

CodeDevice& InputPlayer::DeviceFromCode(std::string_view tag)
{
    // A tag leads to the same device whoever asks first, so the code that sets it and the sources
    // that read it meet here.
    Owned<CodeDevice>& device = m_codeDevices[std::string(tag)];
    if (!device)
        device = MakeOwned<CodeDevice>();
    return *device;
}

// Sources

void InputPlayer::Load(const Json& maps)
{
    for (const auto& [category, actions] : maps.Members())
        for (const auto& [action, sources] : actions.Members())
            for (const Json& text : sources.Items())
            {
                // An action is added only with a usable source. One that has none reads like an
                // unknown action.
                if (Source source = SourceOf(text.Text()))
                    GetOrAdd(action).bindings.push_back({CategoryNumber(category), std::move(source), text.Text()});
                else
                    Log::Error("the action " + action + " can't be driven by " + text.Write());
            }
}

InputPlayer::State& InputPlayer::GetOrAdd(std::string_view action)
{
    return m_actions.try_emplace(std::string(action)).first->second;
}

size_t InputPlayer::CategoryNumber(std::string_view name)
{
    auto known = std::ranges::find(m_categories, name, &Category::name);
    // Bindings store these numbers, so categories may only be added at the end, never removed or
    // reordered. A category that is switched off before Load stays off.
    if (known == m_categories.end())
        known = m_categories.insert(known, {std::string(name)});
    return size_t(known - m_categories.begin());
}

InputPlayer::Source InputPlayer::SourceOf(std::string_view text)
{
    if (size_t slash = text.find('/'); slash != std::string_view::npos)
    {
        Source negative = SourceOf(text.substr(0, slash));
        Source positive = SourceOf(text.substr(slash + 1));
        if (!negative || !positive)
            return nullptr;
        // "A/D" gives D minus A: 1 with D held, -1 with A held, and 0 with both.
        return [=] { return positive() - negative(); };
    }
    if (auto mouse = mouseSources.find(text); mouse != mouseSources.end())
        return mouse->second;
    // Keys are tried before gamepad controls, since names such as "PadEnter" also start with
    // "Pad". The keyboard switch is read at each call, so SwitchKeyboard needs no new bindings.
    if (std::optional<Key> key = KeyOf(text))
        return [this, key = *key] { return float(m_isKeyboardOn && Keyboard::Held(key)); };
    if (text.starts_with("Pad"))
    {
        if (auto button = Parse<PadButton>(text.substr(3)))
            return [button = *button] { return float(Gamepads::Held(button)); };
        if (auto axis = Parse<PadAxis>(text.substr(3)))
            return [axis = *axis] { return Gamepads::Axis(axis); };
    }
    return CodeSource(text);
}

/// "touchController.axis0"
InputPlayer::Source InputPlayer::CodeSource(std::string_view text)
{
    size_t point = text.find('.');
    // The search starts at the point, so digits in the tag don't count. In "touchController.axis0"
    // the point is at 15 and the digit at 20, which leaves "axis" and the number 0. Without a
    // point the search starts at npos and finds nothing.
    size_t digits = text.find_first_of("0123456789", point);
    if (point == std::string_view::npos || digits == std::string_view::npos)
        return nullptr;
    std::string_view element = text.substr(point + 1, digits - point - 1);
    int number = std::atoi(std::string(text.substr(digits)).c_str());
    if (element != "axis" && element != "button")
        return nullptr;
    Ref<CodeDevice> device = DeviceFromCode(text.substr(0, point));
    return [=, isAxis = element == "axis"] { return isAxis ? device->Axis(number) : float(device->Button(number)); };
}

// Frames

/// Returns the value of the strongest source in the enabled categories.
float InputPlayer::Value(const State& action) const
{
    // A fed value belongs to no category, so it counts even when all are off. Sources compete and
    // don't add up: 1 from a key and 0.4 from a stick give 1.
    float strongest = action.fed;
    for (const Binding& binding : action.bindings)
        if (m_categories[binding.category].isOn)
            if (float value = binding.source(); std::abs(value) > std::abs(strongest))
                strongest = value;
    return strongest;
}

void InputPlayer::SwitchMaps(std::string_view category, bool on)
{
    size_t number = CategoryNumber(category);
    if (std::exchange(m_categories[number].isOn, on) == on)
        return;
    if (!on)
        MouseStick::Centre();
    // The values change at once, not in the next frame. wasHeld stays as it is, so that the next
    // BeginFrame still sees an action that was held and reports its release.
    for (auto& [name, action] : m_actions)
        action.value = Value(action);
}

void InputPlayer::BeginFrame()
{
    MouseStick::BeginFrame();
    // This comes before the loop, so what a handler sets on a CodeDevice counts in this same
    // frame.
    World::Guard("a source of input failed", this, [&] { SourcesUpdated(); });
    for (auto& [name, action] : m_actions)
    {
        // A fed value has no wasDown of its own. The comparison with wasHeld below limits its
        // press to one frame.
        bool goesDown = IsDown(action.fed);
        // A key that was held before its category was switched on is no press.
        for (Binding& binding : action.bindings)
        {
            // The source is read and noted even while its category is off. Otherwise wasDown would
            // be out of date when the category comes on, and a key held all along would look newly
            // pressed.
            bool isDown = IsDown(binding.source());
            bool wasDown = std::exchange(binding.wasDown, isDown);
            goesDown |= isDown && !wasDown && m_categories[binding.category].isOn;
        }
        action.value = Value(action);
        bool isHeld = IsDown(action.value);
        bool wasHeld = std::exchange(action.wasHeld, isHeld);
        // A second key that goes down while the first still holds the action is no new press,
        // because wasHeld is true.
        action.isPressed = isHeld && !wasHeld && goesDown;
        action.isReleased = wasHeld && !isHeld;
    }
    WatchDevices();
}

/// A gamepad may lie on its buttons, and worn sticks and triggers rest anywhere. So only a new press takes the
/// controls, or an axis that goes far from where it was at the last use of any device, or came back to since.
void InputPlayer::WatchDevices()
{
    bool isPadUsed = false;
    // Count is left out because the button array has just Count elements, so it would index past
    // the end.
    for (PadButton button : Members<PadButton>())
        isPadUsed |= button != PadButton::Count && Gamepads::Pressed(button);
    for (size_t i = 0; i < m_restingAxes.size(); ++i)
    {
        const float value = Gamepads::Axis(PadAxis(i));
        // The resting value only moves towards 0 here. Say a trigger rests at 0.6: pulling it to 1
        // is a change of 0.4 and doesn't count. Once it has dropped to 0.1, a pull to 0.7 changes
        // it by 0.6 and does.
        if (std::abs(value) < std::abs(m_restingAxes[i]))
            m_restingAxes[i] = value;
        isPadUsed |= IsDown(value - m_restingAxes[i]);
    }
    if (!isPadUsed && !Keyboard::AnyPressed() && !Pointer::Pressed(0) && Pointer::Movement() == Vec2())
        return;
    // Any use notes the axes anew, so a stick that is off centre while the mouse moves doesn't
    // take the controls back by itself.
    for (size_t i = 0; i < m_restingAxes.size(); ++i)
        m_restingAxes[i] = Gamepads::Axis(PadAxis(i));
    const DeviceKind used = isPadUsed ? DeviceKind::Gamepad : DeviceKind::KeyboardAndMouse;
    // The new device is stored before the notice goes out, and nothing is raised while the kind
    // stays the same.
    if (used != std::exchange(m_activeDevice, used))
        World::Guard("a notice of the device failed", this, [&] { ActiveDeviceChanged(m_activeDevice); });
}

// The value stays until the next Feed, so a test must feed 0 to let go. An action without bindings
// is added.
void InputPlayer::Feed(std::string_view action, float value) { GetOrAdd(action).fed = value; }
}
