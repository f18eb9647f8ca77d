#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// A thing on the tutorial's map that steps refer to by its id.
class ITutorialTarget
{
public:
    virtual ~ITutorialTarget() = default;

    virtual int ID() const = 0;
    virtual engine::Ref<engine::SceneObject> Root() const = 0;
    virtual void SetActive(bool active) = 0;
    virtual void Complete() = 0;
};
}
