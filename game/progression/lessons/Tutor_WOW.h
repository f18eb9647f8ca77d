#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class Collider;
class SceneObject;
}

namespace KV
{
class ICollidersContainer;

/// A showcase on the tutorial's map: switches objects on and off when the player's vehicle enters it or a caster sees
/// it.
class Tutor_WOW final : public engine::Component
{
public:
    void Activate(bool isRayCast);

    void Fields(engine::FieldList& fields) override;
    void TriggerEntered(engine::Collider& other) override;

private:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;

    static void ObjectWork(const Objects& objects, bool active);
    bool IsPlayer(engine::Collider& collider) const;

    Objects m_act;   // switched on at once
    Objects m_deact;
    engine::Ref<engine::SceneObject> m_timeAct;   // switched on after m_sec seconds
    engine::Ref<engine::SceneObject> m_timeDeact;
    float m_sec = 0;
    bool m_forCast = false;   // it answers to a caster's ray, not to vehicles
    bool m_byLayerPlayer = true;   // a vehicle is recognised by its layer, else by its owner

    engine::Injected<ICollidersContainer> m_colliders;
};
}
