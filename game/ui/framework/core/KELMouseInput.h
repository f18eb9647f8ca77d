#pragma once

#include "engine/base/Math.h"

namespace KV
{
/// A mouse button that is held.
struct KELMouseInput
{
    int button = 0;   // 0 primary, 1 secondary
    engine::Vec2 start;   // where it went down, in pixels
    engine::Vec2 current;
};
}
