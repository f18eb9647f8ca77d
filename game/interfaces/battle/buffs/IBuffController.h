/*
 * Shows a vehicle to the buff code as a holder of active buffs, blocked buffs and settings.
 * BattleBuff works on it through this interface.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class BattleBuff;
class IBuffDispatcher;
class IUIPlayer;
class Settings;
enum class Setting : int;

namespace UnitsDB
{
class IBuff;
}

/// What carries buffs: a vehicle.
class IBuffController
{
public:
    virtual ~IBuffController() = default;

    // Callers edit this list directly. With two blockers of one buff it holds two entries; when
    // one ends, a single entry must go, so that the other still blocks.
    virtual std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() = 0;   // one entry for each buff that blocks it
    virtual KV::Settings& Settings() const = 0;
    virtual bool IsMine() const = 0;
    virtual const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const = 0;
    virtual int OwnerID() const = 0;
    virtual bool IsDestroyed() const = 0;
    virtual bool IsDetected() const = 0;
    virtual void SetIsDetected(bool value) = 0;
    virtual IBuffDispatcher& BuffDispatcher() const = 0;
    virtual engine::Ref<IUIPlayer> PlayerData() const = 0;
    virtual engine::Ref<BattleBuff> GetActiveBuff(int buffID) const = 0;
    // The sign is part of the search, since a buff and a debuff can act on the same setting.
    virtual engine::Ref<BattleBuff> GetActiveBuffByType(Setting buffType, bool isNegative) const = 0;
    virtual void AddActiveBuff(engine::Ref<BattleBuff> buff) = 0;
    virtual void RemoveActiveBuff(engine::Ref<BattleBuff> buff) = 0;
};
}
