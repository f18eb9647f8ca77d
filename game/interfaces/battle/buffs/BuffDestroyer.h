/*
 * Removes a given list of debuffs from one vehicle and blocks them until a timer ends. Use starts
 * the effect, and m_isActive keeps a second use from starting another timer meanwhile.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/buffs/IUseConsumable.h"

namespace engine
{
class Routine;
}

namespace KV
{
class IBuffDispatcher;
class IRoutineManager;
class IUnitBehaviour;
class Settings;

namespace UnitsDB
{
class IBuff;
}

/// Takes debuffs off a vehicle and keeps them away for a time.
class BuffDestroyer final : public engine::Object, public virtual IUseConsumable
{
public:
    BuffDestroyer(engine::Ref<IUnitBehaviour> unit, std::vector<engine::Ref<UnitsDB::IBuff>> buffs,
        const Settings& settings, IRoutineManager& routineManager, IBuffDispatcher& buffDispatcher);

    void Use() override;   // nothing while it is active
    void Apply();

private:
    // The routine holds a reference to its own object, so the object lives until the timer has
    // ended, even if the consumable lets go of it.
    engine::Routine TimerRoutine(engine::Ref<BuffDestroyer> keptAlive);
    void SendBlock(bool block) const;

    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<Settings> m_settings;
    std::vector<engine::Ref<UnitsDB::IBuff>> m_buffs;
    bool m_isActive = false;
    engine::Ref<IRoutineManager> m_routineManager;
    engine::Ref<IBuffDispatcher> m_buffDispatcher;
};
}
