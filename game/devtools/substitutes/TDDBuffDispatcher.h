/*
 * Fills the buff dispatcher's place with overrides that each hand over to NotImplemented, so code
 * running in the sandbox must not reach them. No argument is read and no state is kept.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"

namespace KV
{
/// The sandbox has no buffs.
class TDDBuffDispatcher final : public Substitute<IBuffDispatcher>
{
public:
    bool AddBuff(
        engine::Ref<IBuffController> unit, int performerID, int buffID, int level, bool isPremium, bool fake) override
    {
        NotImplemented();
    }
    void StopBuffsByVehicle(engine::Ref<IBuffController> unit) override { NotImplemented(); }
    // The overrides with a return type have no return statement, so they depend on NotImplemented
    // not coming back: running off the end of a non-void function is undefined behaviour once the
    // caller uses the result.
    engine::Run StartBuff(BattleBuff& buff) override { NotImplemented(); }
    void RemoveBuff(IBuffController& unit, int buffId) override { NotImplemented(); }
    bool HasFakeBuff(IBuffController& unit, Setting buffType, bool isNegative) const override { NotImplemented(); }
    std::vector<engine::Ref<BattleBuff>> GetActiveBattleBuffsByVehile(int unitID) const override { NotImplemented(); }
    std::vector<engine::Ref<UnitsDB::IBuff>> GetActiveBuffsByVehile(int unitID) const override { NotImplemented(); }
    engine::Ref<BattleBuff> CreateBattleBuff(int id, int level, bool isClanPremium) override { NotImplemented(); }
    engine::Ref<BattleBuff> CreateBattleBuff(UnitsDB::IBuff& buff, int level, bool isClanPremium) override
    {
        NotImplemented();
    }
    engine::Ref<BattleBuff> CreateBattleBuff(const UserBuff& buff) override { NotImplemented(); }
};
}
