#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Graphic;

/// Dispatches mouse and touch events to the widgets, once a frame.
namespace Pointers
{
void Frame();
/// The topmost graphic at a place on the screen that takes pointers.
Ref<Graphic> HitAt(Vec2 pixel);
}
}
