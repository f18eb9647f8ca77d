/*
 * Joins single marks into a strip for one wheel. Each Draw() passes the last section's number to
 * Skidmarks and keeps the one it gets back, while Chop() forgets it so that the next mark begins a
 * new strip.
 */
#include "game/fx/ground/SkidmarksPoint.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/vehicles/Wheel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SkidmarksPoint)

void SkidmarksPoint::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("wheelCollider", m_wheelCollider)("wheel", m_wheel);
}

void SkidmarksPoint::StepCreate()
{
    m_skidmarks = m_battleController ? m_battleController->Skidmarks() : nullptr;
    // With a physics wheel, nothing is drawn until SetGround(true).
    m_onGround = !m_wheelCollider;
}

void SkidmarksPoint::Init(Wheel& wheel)
{
    m_wheel = wheel;
    m_wheelCollider = wheel.WheelCollider();
}

void SkidmarksPoint::Init()
{
    for (const Ref<Wheel>& wheel : Here().Root().AllBelow<Wheel>(Inactive::Skip))
        if (wheel->WheelCollider() == m_wheelCollider)
            return Init(*wheel);
}

void SkidmarksPoint::SetGround(bool onGround)
{
    m_onGround = onGround;
    // Otherwise the next landing would be joined to the take-off by a quad across the gap.
    if (!onGround)
        Chop();
}

void SkidmarksPoint::Draw()
{
    if (m_onGround && m_skidmarks && (!m_wheel || m_wheel->IsMain()))
        m_lastSkidmarkId = m_skidmarks->AddSkidMark(Here().Position(), Here().Up(), 1, m_lastSkidmarkId);
}
}
