/*
 * Merges all gamepads into one set of button states and axis values: Set records what devices
 * report, BeginFrame moves the buttons on, and the other functions read.
 */
#include "engine/input/Gamepads.h"

#include "engine/base/Global.h"
#include "engine/input/DeviceButton.h"

namespace engine
{
namespace
{
constexpr float rest = 0.2f;   // dead zone

struct Pads
{
    std::array<DeviceButton, size_t(PadButton::Count)> buttons;
    std::array<std::map<int, float>, size_t(PadAxis::Count)> axes;   // by the gamepad's number
};
Global<Pads> pads;
}

bool Gamepads::Held(PadButton button) { return pads->buttons[size_t(button)].Held(); }
bool Gamepads::Pressed(PadButton button) { return pads->buttons[size_t(button)].Pressed(); }

float Gamepads::Axis(PadAxis axis)
{
    float strongest = 0;
    // The sign is kept: -0.8 on one gamepad beats 0.5 on another.
    for (const auto& [pad, value] : pads->axes[size_t(axis)])
        if (std::abs(value) > std::abs(strongest))
            strongest = value;
    return strongest;
}

void Gamepads::Set(PadButton button, bool isDown) { pads->buttons[size_t(button)].Set(isDown); }

void Gamepads::Set(PadAxis axis, float value, int pad)
{
    float way = std::abs(value);
    // What lies beyond the dead zone is stretched to 0 to 1, so the value doesn't jump at its
    // edge: 0.6 gives (0.6 - 0.2) / 0.8 = 0.5, and -0.6 gives -0.5.
    pads->axes[size_t(axis)][pad] = way < rest ? 0 : std::copysign((way - rest) / (1 - rest), value);
}

void Gamepads::BeginFrame()
{
    for (DeviceButton& button : pads->buttons)
        button.BeginFrame();
}
}
