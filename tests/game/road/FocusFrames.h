#pragma once

#include "engine/scene/SceneObject.h"

/// Gives the focus to every control in reach below the object, one after the other. A frame must surround it, and there
/// must be no other on the screen. `settle` runs the game until the focus has moved.
void ExpectFrames(const engine::SceneObject& part, const std::function<void()>& settle);
