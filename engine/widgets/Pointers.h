#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Graphic;
class SceneObject;

/// Dispatches mouse and touch events to the widgets, once a frame.
namespace Pointers
{
void Frame();
/// The topmost graphic at a place on the screen that takes pointers.
Ref<Graphic> HitAt(Vec2 pixel);
/// Returns whether the mouse button is held since a press on a widget, which may be gone by now.
bool IsWidgetHeld();
/// Returns whether the object is in a row or list that slides. A press there clicks nothing, since the player has aimed
/// it at what was there before.
bool IsSliding(const SceneObject& object);
}
}
