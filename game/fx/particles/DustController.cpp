/*
 * Remembers the points of the latest contact and, when the vehicle starts to rock, takes dust
 * effects from the pool and places them there. Contacts arrive through ContactBegan, either
 * directly or by way of a relay on the rigid body's object. StepFrame then compares the turning
 * speed with the threshold and uses the stored points.
 */
#include "game/fx/particles/DustController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/effects/EffectPoolDispatcher.h"
#include "game/fx/particles/MapParticles.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DustController)

namespace
{
/// Forwards contacts from the rigid body's object, which is a parent of the vehicle's model.
class ContactRelay final : public Component
{
public:
    Ref<Component> Receiver;

    void ContactBegan(const Contact& contact) override
    {
        if (Receiver)
            Receiver->ContactBegan(contact);
    }
};
}

void DustController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("maxParticleSystems", m_maxParticleSystems)("angularVelocityThreshold", m_angularVelocityThreshold);
}

/// The vehicle's controller is added after its model is made.
void DustController::StepStart()
{
    m_vehicleController = Here().Get<IUnitBehaviour>();
    // A relay is needed only if the body sits on another object. GetOrAdd reuses an existing
    // relay, and its receiver is then replaced.
    if (Ref<RigidBody> body = Here().GetAbove<RigidBody>(); body && &body->Here() != &Here())
        body->Here().GetOrAdd<ContactRelay>().Receiver = *this;
}

void DustController::ContactBegan(const Contact& contact)
{
    // Each contact replaces the points of the one before, so the list does not grow over time.
    m_groundContacts.clear();
    for (const ContactPoint& point : contact.Points)
        m_groundContacts.push_back(point.Point);
}

void DustController::StepFrame()
{
    Ref<MapParticles> map = MapParticles::Instance();
    // Returning here leaves m_isDusting as it was, since no turning has been measured.
    if (m_groundContacts.empty() || !map || !map->GroundDust() || !m_vehicleController ||
        m_vehicleController->IsDestroyed())
        return;

    Vec3 turning = m_vehicleController->LocalAngularVelocity();
    // Turning about y, the yaw, does not count. With x = 0.2, z = -0.6 and a threshold of 0.5, the
    // larger size 0.6 counts as rocking.
    bool isRocking = std::max(std::abs(turning.x), std::abs(turning.z)) >= m_angularVelocityThreshold;
    // Stored before the return below, so that a calm frame clears the flag and the next rocking
    // brings dust again. While the rocking lasts, no more is made.
    bool wasDusting = std::exchange(m_isDusting, isRocking);
    if (!isRocking || wasDusting)
        return;
    for (int i = 0; i < std::min(int(m_groundContacts.size()), m_maxParticleSystems); ++i)
        EffectPoolDispatcher::GetFromPool(map->GroundDust(), m_groundContacts[size_t(i)], {});
}
}
