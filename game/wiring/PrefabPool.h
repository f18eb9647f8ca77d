#pragma once

#include "engine/rooms/IObjectFactory.h"

namespace KV
{
/// Instantiates the objects that a room's members spawn, and injects them from the active scene's services.
class PrefabPool final : public engine::Object, public virtual engine::IObjectFactory
{
public:
    engine::Ref<engine::SceneObject> Make(
        const std::string& path, engine::Vec3 position, engine::Rotation rotation) override;
};
}
