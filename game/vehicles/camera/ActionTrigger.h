#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/core/bus/Message.h"

namespace KV
{
class ICollidersContainer;

/// A trigger volume of a map that acts when the player's own vehicle drives into it.
class ActionTrigger : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void TriggerEntered(engine::Collider& other) override;

protected:
    virtual void Apply() = 0;

    Message m_message = Message::None;
    float m_timer = 5;   // seconds
    float m_delay = 0.5f;   // seconds

private:
    bool m_disableAfterInteract = true;
    engine::Injected<ICollidersContainer> m_collidersContainer;
};
}
