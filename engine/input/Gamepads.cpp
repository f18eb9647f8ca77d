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
    std::array<float, size_t(PadAxis::Count)> axes{};
};
Global<Pads> pads;
}

bool Gamepads::Held(PadButton button) { return pads->buttons[size_t(button)].Held(); }
float Gamepads::Axis(PadAxis axis) { return pads->axes[size_t(axis)]; }
void Gamepads::Set(PadButton button, bool isDown) { pads->buttons[size_t(button)].Set(isDown); }

void Gamepads::Set(PadAxis axis, float value)
{
    float way = std::abs(value);
    pads->axes[size_t(axis)] = way < rest ? 0 : std::copysign((way - rest) / (1 - rest), value);
}

void Gamepads::BeginFrame()
{
    for (DeviceButton& button : pads->buttons)
        button.BeginFrame();
}
}
