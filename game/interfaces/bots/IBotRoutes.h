#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Action.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// Gives sandbox bots the waypoints that they follow instead of fighting. A bot is known by its vehicle's view id.
class IBotRoutes
{
public:
    virtual ~IBotRoutes() = default;

    virtual void SetBotTransform(int viewId, engine::Ref<engine::SceneObject> transform) = 0;
    virtual engine::Vec3 GetNextPosition(int viewId) = 0;
    /// Raised with the view id and the new destination.
    virtual engine::Action<int, engine::Vec3>& DynamicDestinationChangedEvent() = 0;
};
}
