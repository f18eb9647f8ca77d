#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
class Services;
class Template;
}

namespace KV
{
/// The arrow above the player's vehicle. It shows the way only while the goal is out of sight.
class DirectionArrow final : public engine::Object
{
public:
    void Create(engine::Services& services, const engine::Ref<engine::Template>& made, engine::SceneObject& vehicle);
    void SwitchOn(bool on);
    void PointAt(engine::Vec3 goal);

private:
    engine::Ref<engine::SceneObject> m_object;
    bool m_isShown = false;
};
}
