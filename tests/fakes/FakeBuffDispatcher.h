/*
 * Reports the buffs that a test has listed and notes the ids of those that the game wants to add.
 * The two lists are not connected: adding a buff does not make it active, and stopping or removing
 * one changes neither.
 */
#pragma once

#include "engine/scene/Routine.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Every vehicle has the buffs that the test lists.
class FakeBuffDispatcher final : public FakeService<IBuffDispatcher>
{
public:
    std::vector<engine::Ref<UnitsDB::IBuff>> active;
    std::vector<int> added;   // ids

    bool AddBuff(
        engine::Ref<IBuffController>, int performerID, int buffID, int level, bool isPremium, bool fake) override
    {
        // Every request succeeds, and an id asked for twice is noted twice.
        added.push_back(buffID);
        return true;
    }
    void StopBuffsByVehicle(engine::Ref<IBuffController> unit) override {}
    // The routine is empty, so no buff ever runs its time.
    engine::Run StartBuff(BattleBuff& buff) override { return {}; }
    void RemoveBuff(IBuffController& unit, int buffId) override {}
    bool HasFakeBuff(IBuffController& unit, Setting buffType, bool isNegative) const override { return false; }
    std::vector<engine::Ref<BattleBuff>> GetActiveBattleBuffsByVehile(int unitID) const override { return {}; }
    // The unit's id plays no part in the answer.
    std::vector<engine::Ref<UnitsDB::IBuff>> GetActiveBuffsByVehile(int unitID) const override { return active; }
    engine::Ref<BattleBuff> CreateBattleBuff(int id, int level, bool isClanPremium) override { Unused(); }
    engine::Ref<BattleBuff> CreateBattleBuff(UnitsDB::IBuff& buff, int level, bool isClanPremium) override { Unused(); }
    engine::Ref<BattleBuff> CreateBattleBuff(const UserBuff& buff) override { Unused(); }
};
}
