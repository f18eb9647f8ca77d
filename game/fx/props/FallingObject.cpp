/*
 * Holds a body in place as kinematic and releases it to physics on a strong enough contact.
 * Nothing here makes it kinematic again.
 */
#include "game/fx/props/FallingObject.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FallingObject)

void FallingObject::StepStart()
{
    m_body = Here().Get<RigidBody>();
    if (!m_body)
        return Log::Error("FallingObject needs a RigidBody", this);
    m_body->Kinematic = true;
    // Replaces whatever mass the body had.
    m_body->Mass = DEFAULT_MASS;
}

void FallingObject::ContactBegan(const Contact& contact)
{
    // A contact at exactly the threshold does not release it.
    if (m_body && Length(contact.RelativeVelocity) > RELATIVE_VELOCITY_THRESHOLD)
        m_body->Kinematic = false;
}
}
