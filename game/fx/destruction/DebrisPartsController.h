#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/fx/IDebrisPartsController.h"

namespace engine
{
class RigidBody;
}

namespace KV
{
/// Switches the pieces of broken things off on time, and limits their speed.
class DebrisPartsController final : public engine::Component, public virtual IDebrisPartsController
{
public:
    static constexpr float MAX_VELOCITY = 20;

    void Add(engine::SceneObject& piece, float lifeTime, engine::Ref<engine::RigidBody> body) override;

    void StepPhysics() override;
    void StepFrame() override;

private:
    struct DebrisPartData
    {
        engine::Ref<engine::SceneObject> Obj;
        engine::Ref<engine::RigidBody> Rb;
    };

    std::multimap<double, DebrisPartData> m_parts;   // by the time of their end
};
}
