/*
 * Tracks whether the vehicle touches the terrain and turns collisions into sound requests. SetUp
 * looks up the terrain layer; after that, contacts that begin and end raise and lower a count that
 * decides the ground flag.
 */
#include "game/vehicles/control/TankController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/SoundRequestType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TankController)

void TankController::SetUp()
{
    VehicleController::SetUp();
    RigidBody().Interpolated = true;
    m_terrainLayer = Layers::Number("Terrain");
}

void TankController::CollisionEnter(const Contact& contact)
{
    if (contact.Other.Layer == m_terrainLayer)
    {
        m_onGround = true;
        // Contacts can overlap, so a flag alone is not enough: with two of them, the end of one
        // leaves 1 and the vehicle stays on the ground.
        ++m_terrainContactCount;
    }
    PlayCollisionSound(contact);
}

void TankController::CollisionExit(const Contact& contact)
{
    if (contact.Other.Layer == m_terrainLayer && --m_terrainContactCount == 0)
        m_onGround = false;
}

/// Of two colliding vehicles the one with the lower player id plays the sound.
void TankController::PlayCollisionSound(const Contact& contact)
{
    constexpr double leastDelay = 0.5;   // seconds
    constexpr float leastSpeed = 1;

    Ref<ICollider> other = m_collidersContainer->GetCollider(contact.OtherCollider);
    // When players 3 and 7 collide, 7 finds the lower id on the other side and returns, while 3
    // goes on.
    if ((other && other->Data().PlayerID() < OwnerID()) || Time().Time() - m_lastCollisionSound < leastDelay)
        return;
    // Stored before the speed and layer tests, so a bump too soft to be heard also starts the
    // delay.
    m_lastCollisionSound = Time().Time();
    if (Length(contact.RelativeVelocity) > leastSpeed && OthersLayerMask().Has(contact.Other.Layer))
        SendMessageToFX(Message::EffectRequest, {SoundRequestType::Simple, EffectTarget::Collision});
}
}
