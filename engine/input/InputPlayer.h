#pragma once

#include "engine/base/objects/Action.h"
#include "engine/input/CodeDevice.h"
#include "engine/input/Gamepads.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace engine
{
class Json;

enum class DeviceKind
{
    KeyboardAndMouse,
    Gamepad,
};

/// Input by named actions. project.json maps keys, buttons and axes to them: `"input": { "Battle": { "Fire1":
/// ["MouseLeft", "PadRightTrigger"], "Horizontal": ["A/D", "PadLeftX"] } }`. A pair of keys makes an axis;
/// "touchController.axis0" and "touchController.button3" are elements of a CodeDevice.
class InputPlayer final : public Object
{
public:
    /// The single input player, number 0.
    static InputPlayer& Get();

    // Unknown actions and those of a disabled category read as not pressed and 0.
    bool Held(std::string_view action) const;
    bool Pressed(std::string_view action) const;   // for one frame
    bool Released(std::string_view action) const;   // for one frame, also when its category was switched off meanwhile
    float Axis(std::string_view action) const;   // -1 to 1; wheel and mouse may give more

    /// What stands on the key or button that drives an action: "3", "X", "LB". Empty when the device has none for it.
    std::string SignOf(std::string_view action, DeviceKind device) const;

    /// All categories are on at first.
    void SwitchMaps(std::string_view category, bool on);
    /// While off, the keyboard drives no action. Mouse, gamepad and touch still do.
    void SwitchKeyboard(bool on) { m_isKeyboardOn = on; }

    CodeDevice& DeviceFromCode(std::string_view tag);

    Action<DeviceKind> ActiveDeviceChanged;
    Action<> SourcesUpdated;   // once a frame, before actions are read; set CodeDevices here

    /// For tests: injects an action's value from the next frame on, in addition to its bindings.
    void Feed(std::string_view action, float value);

    // For the program
    void Load(const Json& maps);
    void BeginFrame();

private:
    using Source = std::function<float()>;
    struct Binding
    {
        size_t category;
        Source source;
        std::string name;   // of the source
        bool wasDown = false;
    };
    struct State
    {
        std::vector<Binding> bindings;
        float fed = 0;
        float value = 0;
        bool wasHeld = false;   // in the last frame
        bool isPressed = false;
        bool isReleased = false;
    };
    struct Category
    {
        std::string name;
        bool isOn = true;
    };
    struct TextHash
    {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    const State* Find(std::string_view action) const;
    State& GetOrAdd(std::string_view action);
    size_t CategoryNumber(std::string_view name);
    Source SourceOf(std::string_view text);
    Source CodeSource(std::string_view text);
    float Value(const State& action) const;
    void WatchDevices();

    std::vector<Category> m_categories;
    std::unordered_map<std::string, State, TextHash, std::equal_to<>> m_actions;
    std::map<std::string, Owned<CodeDevice>, std::less<>> m_codeDevices;
    DeviceKind m_activeDevice = DeviceKind::KeyboardAndMouse;
    std::array<float, size_t(PadAxis::Count)> m_restingAxes{};   // of the gamepads; see WatchDevices
    bool m_isKeyboardOn = true;
};
}
