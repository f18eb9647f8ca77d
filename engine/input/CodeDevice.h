#pragma once

#include "engine/base/objects/Object.h"

#include <map>

namespace engine
{
/// A device whose buttons and axes are set by code, such as the touch controls on the screen. Values stay until they
/// are set anew; they count from the next frame on.
class CodeDevice final : public Object
{
public:
    void SetButton(int element, bool isHeld) { m_buttons[element] = isHeld; }
    void SetAxis(int element, float value) { m_axes[element] = value; }
    bool Button(int element) const { return ValueOf(m_buttons, element); }
    float Axis(int element) const { return ValueOf(m_axes, element); }

private:
    template<class T> static T ValueOf(const std::map<int, T>& values, int element)
    {
        auto found = values.find(element);
        return found == values.end() ? T() : found->second;
    }

    std::map<int, bool> m_buttons;
    std::map<int, float> m_axes;
};
}
