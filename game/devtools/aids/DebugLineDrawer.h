#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// Timed debug lines whose ends are spread a little, so that several from one place can be told apart.
namespace DebugLineDrawer
{
void DrawRandInDirection(
    engine::Vec3 position, engine::Vec3 direction, engine::Colour color, float length, float duration);
void DrawRandUp(engine::Vec3 position, engine::Colour color, float length, float duration);
void DrawRandDown(engine::Vec3 position, engine::Colour color, float length, float duration);
void DrawRandUp(const engine::SceneObject& from, engine::Colour color, float length, float duration);
void DrawRandDown(const engine::SceneObject& from, engine::Colour color, float length, float duration);
/// Returns a horizontal offset of at most `deltaLength` along each axis that differs from those used lately.
engine::Vec3 GenerateNewRandomShift(float deltaLength);
}
}
