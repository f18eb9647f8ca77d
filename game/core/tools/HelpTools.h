#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

#include <string>

namespace KV::HelpTools
{
/// Applies a response curve to an axis in -1..1. A sensitivity below 0.5 damps small movements, one above it amplifies
/// them.
float ApplySensitivity(float value, float sensitivity);
/// The nearest angle between the two, by the shortest way.
float ClampAngle(float value, float min, float max);
/// From straight up, clockwise below 0.
inline float AngleSigned(engine::Vec2 direction) { return -std::atan2(direction.x, direction.y) * engine::toDegrees; }
/// "/A/B/C" from the root down.
std::string GetGameObjectPath(const engine::SceneObject& object);
std::string MakeFirstLetterBigAndSmallAnother(const std::string& text);
}
