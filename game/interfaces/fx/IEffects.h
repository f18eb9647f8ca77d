#pragma once

#include "engine/base/Pending.h"
#include "engine/base/maths/Math.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class SceneObject;
class Surface;
struct Hit;
}

namespace KV
{
class Resource;
enum class FXLocation : int;
enum class ShellNames : int;

/// Makes every visual effect of the game. An effect is placed and started when the caller asks for the result, and goes
/// back to its pool by itself unless it loops. An unknown id gives none.
class IEffects : public virtual ISender, public virtual ISubscriber
{
public:
    using Effect = engine::Pending<engine::Ref<engine::SceneObject>>;

    virtual engine::SceneObject& Container() = 0;   // parent of the effects that follow nothing
    virtual std::vector<engine::Ref<Resource>> Resources() const = 0;
    virtual FXLocation Location() const = 0;   // of the current map; effects look different there

    virtual Effect Play(int id, engine::Ref<engine::SceneObject> parent) = 0;   // follows the parent
    virtual Effect Play(int id, engine::Vec3 position, engine::Rotation rotation) = 0;
    /// The hit of a shell on a surface. None stands for the default surface.
    virtual Effect Play(
        ShellNames shellName, engine::Ref<engine::Surface> material, engine::Vec3 point, engine::Vec3 normal) = 0;
    virtual Effect Play(ShellNames shellName, const engine::Hit& hit) = 0;   // moves with what was hit
    virtual void RemoveAllEffects() = 0;
};
}
