#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Template;
}

namespace KV
{
namespace ToolsHelper
{
/// Points on the box's faces are outside.
bool InBounds(engine::Vec3 point, const engine::Bounds& bounds);
float GetTrisArea(const std::array<engine::Vec3, 3>& vrt);
/// Around all active meshes of a template, each in its own space.
engine::Bounds GetBoundHierarhy(const engine::Ref<engine::Template>& go);
}
}
