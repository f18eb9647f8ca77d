#include "game/vehicles/aiming/Aimer.h"

#include "engine/base/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/vehicles/common/VehicleRules.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Aimer)

void Aimer::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("maxAimDistance", m_maxAimDistance)("mask", m_mask);
}

void Aimer::StepStart()
{
    m_unit = Here().Get<IUnitBehaviour>();
    if (m_mask == LayerMask())
        m_mask = m_mainCamera->Mask() & ~Layers::Mask({"IgnoreCameraCollision", "LowQualityCollider"});
}

void Aimer::StepFrame()
{
    const SceneObject& muzzle = *m_unit->TurretController()->ShotPoint();
    Hit hit;
    const bool hasHit = Physics::Ray(muzzle.Position(), muzzle.Forward(), m_maxAimDistance, m_mask, hit);
    m_hitPoint = hasHit ? hit.Point : muzzle.Position() + muzzle.Forward() * m_maxAimDistance;

    Ref<ICollider> owner = hasHit ? m_collidersContainer->GetCollider(hit.What) : nullptr;
    m_color = owner && AreEnemies(*m_unit, *owner->Unit()) ? Colour::Green : Colour::White;
}
}
