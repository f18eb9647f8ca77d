/*
 * Holds pieces sorted by the time they end. Add files a piece under now plus its lifetime,
 * StepPhysics limits the speed of those still listed, and StepFrame takes out the expired ones and
 * switches them off.
 */
#include "game/fx/destruction/DebrisPartsController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DebrisPartsController)

void DebrisPartsController::Add(SceneObject& piece, float lifeTime, Ref<RigidBody> body)
{
    m_parts.emplace(Time().Time() + lifeTime, DebrisPartData{piece, body ? body : piece.Get<RigidBody>()});
}

void DebrisPartsController::StepPhysics()
{
    for (const auto& [deathTime, part] : m_parts)
        if (part.Rb && SqrLength(part.Rb->Velocity()) > MAX_VELOCITY * MAX_VELOCITY)
            part.Rb->SetVelocity(Limited(part.Rb->Velocity(), MAX_VELOCITY));
}

void DebrisPartsController::StepFrame()
{
    // The earliest end is in front, so the loop stops at the first piece still alive. An entry is
    // removed even if its piece is gone.
    while (!m_parts.empty() && m_parts.begin()->first <= Time().Time())
        if (Ref<SceneObject> piece = m_parts.extract(m_parts.begin()).mapped().Obj)
            piece->SetActive(false);
}
}
