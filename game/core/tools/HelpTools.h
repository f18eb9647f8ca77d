#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/SceneObject.h"

#include <string>

namespace KV::HelpTools
{
inline bool Approximately(float a, float b, float tolerance) { return std::abs(a - b) < tolerance; }

/// A fast approximation of pow(a, b) for a positive base, within a few per cent.
double PowerA(double a, double b);

/// Applies a response curve to an axis in -1..1. A sensitivity below 0.5 damps small movements, one above it amplifies
/// them.
float ApplySensitivity(float value, float sensitivity);
/// Clamps an angle in degrees, comparing by the shortest signed difference: 350 lies within -30..30.
float ClampAngle(float value, float min, float max);
/// Returns the angle from the +y axis in degrees; clockwise is negative.
inline float AngleSigned(engine::Vec2 direction) { return -std::atan2(direction.x, direction.y) * engine::toDegrees; }
/// Returns the names from the root down, as "/A/B/C".
std::string GetGameObjectPath(engine::SceneObject& object);
std::string MakeFirstLetterBigAndSmallAnother(const std::string& text);

/// Formats a colour as the prefix and eight hexadecimal digits, RRGGBBAA.
std::string To2DToolKitColorFormatString(engine::Colour colour, const std::string& prefix);
}
