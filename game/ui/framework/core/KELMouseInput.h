#pragma once

#include "engine/base/Format.h"
#include "engine/base/maths/Math.h"

namespace KV
{
/// The state of a held mouse button in one frame.
struct KELMouseInput
{
    int button = 0;   // 0 primary, 1 secondary
    engine::Vec2 start;   // where the button was pressed, in pixels
    engine::Vec2 current;

    std::string ToString() const { return engine::Format("{{Mouse: {0} {1} {2}", button, current, start); }
};
}
