#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Run;
}

namespace KV
{
class BattleBuff;
class IBuffController;
class UserBuff;
enum class Setting : int;

namespace UnitsDB
{
class IBuff;
}

/// Runs the buffs of every vehicle. It sends DeBuff for each that begins or ends.
class IBuffDispatcher : public virtual ISender, public virtual ISubscriber
{
public:
    /// Returns false when the buff is refused. An active buff of the same id is refreshed. A fake one only shows its
    /// effect.
    virtual bool AddBuff(
        engine::Ref<IBuffController> unit, int performerID, int buffID, int level, bool isPremium, bool fake) = 0;
    virtual void StopBuffsByVehicle(engine::Ref<IBuffController> unit) = 0;
    virtual engine::Run StartBuff(BattleBuff& buff) = 0;
    virtual void RemoveBuff(IBuffController& unit, int buffId) = 0;
    virtual bool HasFakeBuff(IBuffController& unit, Setting buffType, bool isNegative) const = 0;
    virtual std::vector<engine::Ref<BattleBuff>> GetActiveBattleBuffsByVehile(int unitID) const = 0;
    virtual std::vector<engine::Ref<UnitsDB::IBuff>> GetActiveBuffsByVehile(int unitID) const = 0;
    virtual engine::Ref<BattleBuff> CreateBattleBuff(int id, int level, bool isClanPremium) = 0;
    virtual engine::Ref<BattleBuff> CreateBattleBuff(UnitsDB::IBuff& buff, int level, bool isClanPremium) = 0;
    virtual engine::Ref<BattleBuff> CreateBattleBuff(const UserBuff& buff) = 0;
};
}
