#pragma once

#include "engine/rooms/IObjectFactory.h"

namespace KV
{
/// Makes what members of a room spawn, with the services of the present scene.
class PrefabPool final : public engine::Object, public virtual engine::IObjectFactory
{
public:
    engine::Ref<engine::SceneObject> Make(
        const std::string& path, engine::Vec3 position, engine::Rotation rotation) override;
};
}
