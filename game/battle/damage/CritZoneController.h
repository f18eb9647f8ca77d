/*
 * Declares the component that holds a vehicle's crit zones and routes hits to them by collider or
 * by zone type.
 */
#pragma once

#include "engine/scene/Component.h"
#include "game/battle/damage/CritZone.h"
#include "game/interfaces/battle/ICritZoneController.h"
#include "game/interfaces/devtools/IGizmos.h"

namespace KV
{
class CritZoneController final : public engine::Component, public virtual ICritZoneController, public virtual IGizmos
{
public:
    float GetCoefficient(engine::Ref<engine::Collider> collider) override;
    void CheckOnBuffs(IBuffController& buffController, IBuffDispatcher& buffDispatcher, engine::Collider& collider,
        int performer) override;
    void ChangeHealth(int delta, engine::Collider& collider) override;
    void ChangeHealth(int delta, CritZoneType type) override;
    void RepairAll() override;

    // The pointer leads into m_critZones, so don't keep it across a change of that vector.
    CritZone* GetCritZoneByCollider(engine::Collider& collider);   // null when there is none
    // Also null when there is none, but logs an error then.
    CritZone* GetCritZoneByType(CritZoneType type);

    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;

private:
    std::vector<CritZone> m_critZones;
    // Read by DrawGizmos only; it has no effect on damage.
    bool m_wiredGizmos = true;
};
}
