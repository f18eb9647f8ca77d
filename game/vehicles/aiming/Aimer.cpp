/*
 * Casts a ray along the barrel late in each frame and keeps its end point and a colour for whoever
 * shows the sight. StepStart has to find the unit first, since the ray starts from its turret
 * controller's shot point. The object from Point() is moved along with the ray's end.
 */
#include "game/vehicles/aiming/Aimer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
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
    // An empty mask is replaced by the camera's, less two layers that the ray has to pass through.
    if (m_mask == LayerMask())
        m_mask = m_mainCamera->Mask() & ~Layers::Mask({"IgnoreCameraCollision", "LowQualityCollider"});
}

void Aimer::StepLate()
{
    const SceneObject& muzzle = ShootPoint();
    Hit hit;
    const bool hasHit = Physics::Ray(muzzle.Position(), muzzle.Forward(), m_maxAimDistance, m_mask, hit);
    // A miss still yields a point, 1500 ahead by default, so the sight stays on the barrel's line.
    m_hitPoint = hasHit ? hit.Point : muzzle.Position() + muzzle.Forward() * m_maxAimDistance;

    Ref<ICollider> owner = hasHit ? m_collidersContainer->GetCollider(hit.What) : nullptr;
    m_color = owner && AreEnemies(*m_unit, *owner->Unit()) ? Colour::Green : Colour::White;
    if (m_point)
        m_point->SetPosition(m_hitPoint);
}

SceneObject& Aimer::Point()
{
    if (!m_point)
    {
        m_point = MakeObject("Sight", Here());
        // Placed at once, because StepLate moves it only from its next run on.
        m_point->SetPosition(m_hitPoint);
    }
    return *m_point;
}

SceneObject& Aimer::ShootPoint() const { return *m_unit->TurretController()->ShotPoint(); }

void Aimer::DrawGizmos()
{
    if (!m_unit)
        return;
    DebugDraw::Sphere(Position(), 0.5f, m_color);
    DebugDraw::Line(ShootPoint().Position(), Position(), m_color);
}
}
