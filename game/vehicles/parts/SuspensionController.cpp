/*
 * Holds a list of wheels and passes the vehicle's motion on to them. Init fills the list, at
 * creation or with wheels that a caller chooses, and the other wheel methods walk through it.
 * Outside battle the wheel colliders give way to the parking collider, and the visible wheels
 * stand still.
 */
#include "game/vehicles/parts/SuspensionController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/vehicles/Wheel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Body)
ENGINE_CLASS(Suspension)
ENGINE_CLASS(SuspensionController)

void SuspensionController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("dampValue", m_dampValue)("dampSpeed", m_dampSpeed)("pullSpeed", m_pullSpeed);
    fields("angularSpinRatio", m_angularSpinRatio)("parkingCollider", m_parkingCollider);
}

void SuspensionController::ResetToDefaults()
{
    constexpr float defaultDampValue = 0.065f;
    m_dampValue = defaultDampValue;
    m_dampSpeed = defaultDampSpeed;
    m_pullSpeed = defaultPullSpeed;
}

void SuspensionController::Init() { Init(Here().AllBelow<Wheel>(Inactive::Include)); }

void SuspensionController::InitComponents()
{
    // Wheels given through Init are kept; the search is for an empty list.
    if (m_wheels.empty())
        Init();
    for (const Ref<Wheel>& wheel : m_wheels)
        wheel->Init();
}

void SuspensionController::NormalUpdate(Vec3 velocity, float yawVelocity, bool isActive)
{
    // The parking collider is on exactly when the wheel colliders are off, so that the vehicle has
    // something to stand on.
    if (m_parkingCollider)
        m_parkingCollider->SwitchOn(!isActive);
    AnimateWheels(m_dampSpeed, velocity, yawVelocity, isActive);
}

void SuspensionController::AnimateWheels(float dampSpeed, Vec3 velocity, float yawVelocity, bool isActive)
{
    for (const Ref<Wheel>& wheel : m_wheels)
    {
        if (Ref<PhysicsWheel> physics = wheel->WheelCollider())
            physics->SwitchOn(isActive);
        // The product grows with the square of the speed but keeps the sign of z, so reversing
        // spins the wheels backwards: (0, 0, -5) gives -25, and (3, 0, 4) gives 20.
        if (isActive)
            wheel->WheelUpdate(dampSpeed, Length(velocity) * velocity.z, yawVelocity * m_angularSpinRatio);
    }
}

bool SuspensionController::CheckGroundContacts(const Contact& contact) const
{
    for (const ContactPoint& point : contact.Points)
        for (const Ref<Wheel>& wheel : m_wheels)
            if (wheel->Collider() == Ref<Collider>(point.Own))
                return true;
    return false;
}

Ref<SceneObject> SuspensionController::Body() const { return Here().Find("Body"); }

Ref<SceneObject> SuspensionController::Suspension() const
{
    // The name takes precedence; the marker component is the fallback, and is looked for on active
    // objects alone. The result is null when neither exists.
    if (Ref<SceneObject> named = Here().Find("Suspension"))
        return named;
    Ref<KV::Suspension> marker = Here().GetBelow<KV::Suspension>(Inactive::Skip);
    return marker ? Ref(marker->Here()) : nullptr;
}
}
