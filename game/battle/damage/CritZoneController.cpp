/*
 * Finds the crit zone that a hit concerns, by collider or by type, and passes damage, buff checks
 * and repairs on to it. The zones come from the fields and live in m_critZones; the lookups return
 * pointers into that vector. A collider outside the zones is normal and changes nothing, while an
 * unknown type is logged as an error.
 */
#include "game/battle/damage/CritZoneController.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CritZoneController)

void CritZoneController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("critZones", m_critZones)("wiredGizmos", m_wiredGizmos);
}

CritZone* CritZoneController::GetCritZoneByCollider(Collider& collider)
{
    // When several zones share a collider, the first in the list takes the hit.
    auto zone = std::ranges::find_if(m_critZones, [&](const CritZone& one) { return one.HasCollider(collider); });
    return zone == m_critZones.end() ? nullptr : &*zone;
}

CritZone* CritZoneController::GetCritZoneByType(CritZoneType type)
{
    auto zone = std::ranges::find(m_critZones, type, &CritZone::Type);
    if (zone != m_critZones.end())
        return &*zone;
    Log::Error("CritZone " + NameOf(type) + " not found! ", this);
    return nullptr;
}

float CritZoneController::GetCoefficient(Ref<Collider> collider)
{
    if (!collider)
        Log::Error("[CritZoneController] collider == NULL", this);
    CritZone* zone = collider ? GetCritZoneByCollider(*collider) : nullptr;
    // A hit without a collider or outside the zones gets the neutral factor 1.
    return zone ? zone->Koefficient() : 1;
}

void CritZoneController::CheckOnBuffs(
    IBuffController& buffController, IBuffDispatcher& buffDispatcher, Collider& collider, int performer)
{
    if (CritZone* zone = GetCritZoneByCollider(collider))
        zone->CheckBuffs(buffController, buffDispatcher, performer);
}

void CritZoneController::ChangeHealth(int delta, Collider& collider)
{
    if (CritZone* zone = GetCritZoneByCollider(collider))
        zone->ChangeHealth(delta, *this);
}

void CritZoneController::ChangeHealth(int delta, CritZoneType type)
{
    if (CritZone* zone = GetCritZoneByType(type))
        zone->ChangeHealth(delta, *this);
}

void CritZoneController::RepairAll()
{
    for (CritZone& zone : m_critZones)
        zone.Repair();
}

void CritZoneController::DrawGizmos()
{
    if (!m_wiredGizmos)
        return;
    // Searches the colliders below this object, so a zone's collider that lies elsewhere or is
    // inactive gets no box.
    for (const Ref<Collider>& collider : Here().AllBelow<Collider>(Inactive::Skip))
        if (GetCritZoneByCollider(*collider))
            DebugDraw::Box(collider->WorldBounds(), Colour::Red);
}
}
