/*
 * Sums the movement of a locked cursor into a stick position; BeginFrame must follow
 * Pointer::BeginFrame, whose movement it reads.
 */
#include "engine/input/MouseStick.h"

#include "engine/base/Global.h"
#include "engine/input/Pointer.h"

namespace engine
{
namespace
{
constexpr float radius = 150;
constexpr float stillRadius = radius / 5;
Global<Vec2> place;
}

// 75 pixels to the right give 0.5, but 29 give 0.
Vec2 MouseStick::Value() { return Length(*place) < stillRadius ? Vec2() : *place / radius; }

void MouseStick::Centre() { place = Vec2(); }

void MouseStick::BeginFrame() { place = Cursor::IsLocked() ? Limited(*place + Pointer::Movement(), radius) : Vec2(); }
}
