#pragma once

#include "engine/scene/Routine.h"
#include "game/battle/damage/BuffsByValue.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/CritZoneType.h"

namespace engine
{
class Collider;
}

namespace KV
{
/// A part of a vehicle with a health of its own. It repairs itself when that has run out.
class CritZone
{
public:
    CritZoneType Type() const { return m_type; }
    float Koefficient() const { return 1; }   // whatever the template says
    bool HasCollider(const engine::Ref<engine::Collider>& collider) const;
    engine::Ref<Clamper> Health() const { return m_hp; }   // none before the first CheckBuffs

    /// A negative delta is damage. The repair runs on the given component.
    void ChangeHealth(int delta, engine::Component& runner);
    void CheckBuffs(IBuffController& unit, IBuffDispatcher& dispatcher, int performer);
    void Repair();

    void Fields(engine::FieldList& fields);

private:
    engine::Routine RepairRoutine();

    std::string m_name;
    CritZoneType m_type = CritZoneType::None;
    engine::Ref<engine::Collider> m_collider;
    std::vector<engine::Ref<engine::Collider>> m_colliders;
    float m_koefficient = 1;
    Settings m_parameters;
    std::vector<BuffsByValue> m_buffs;
    float m_repairToPercent = 0.5f;   // share of the full health that a repair restores
    float m_repairTime = 4;   // seconds

    engine::Ref<Clamper> m_hp;
    bool m_isRepairing = false;
    engine::Ref<IBuffController> m_buffController;
    engine::Ref<IBuffDispatcher> m_buffDispatcher;
};
}
