#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <string>

namespace engine
{
class SceneObject;

/// Makes the objects that members of a room spawn.
class IObjectFactory
{
public:
    virtual ~IObjectFactory() = default;
    virtual Ref<SceneObject> Make(const std::string& path, Vec3 position, Rotation rotation) = 0;
};
}
