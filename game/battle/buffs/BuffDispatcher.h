/*
 * Declares the scene node through which buffs start, run and end on units. Callers use the
 * IBuffDispatcher methods, Reaction handles the end of a battle and a player's disconnection, and
 * the private routines carry each timed buff to Expire. The two containers supplement the units'
 * own lists of active buffs and don't replace them.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class BattleDataContainer;
class IDataContainer;
class IGameController;
class IPlayerListController;
class IUI;

class BuffDispatcher final : public NodeSenderBase, public virtual IBuffDispatcher
{
public:
    // PeriodicRoutine wakes at this interval, so an application can come about 0.1 seconds after
    // its second begins, or later when frames are slow.
    static constexpr float PERIODIC_TIMER_CHECK_INTERVAL = 0.1f;   // seconds

    // Returns false if the unit is none, the id is unknown or the buff is negative and blocked.
    // Refreshing an active buff returns true.
    bool AddBuff(
        engine::Ref<IBuffController> unit, int performerID, int buffID, int level, bool isPremium, bool fake) override;
    void RemoveBuff(IBuffController& unit, int buffId) override;
    void StopBuffsByVehicle(engine::Ref<IBuffController> unit) override;
    // The Run is empty for a buff that needs no routine.
    engine::Run StartBuff(BattleBuff& buff) override;
    bool HasFakeBuff(IBuffController& unit, Setting buffType, bool isNegative) const override;
    std::vector<engine::Ref<BattleBuff>> GetActiveBattleBuffsByVehile(int unitID) const override;
    std::vector<engine::Ref<UnitsDB::IBuff>> GetActiveBuffsByVehile(int unitID) const override;
    /// Returns none for an unknown id.
    engine::Ref<BattleBuff> CreateBattleBuff(int id, int level, bool isClanPremium) override;
    engine::Ref<BattleBuff> CreateBattleBuff(UnitsDB::IBuff& buff, int level, bool isClanPremium) override;
    engine::Ref<BattleBuff> CreateBattleBuff(const UserBuff& buff) override;

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    bool IsUnitResponsibleFor(const BattleBuff& buff) const;
    void StopAllBuffs();
    void RemoveBuffsOfPlayer(int playerId);

    // Each routine takes a Ref, so the buff outlives its removal from the unit for as long as the
    // coroutine is suspended.
    engine::Routine TimerRoutine(engine::Ref<BattleBuff> buff);
    engine::Routine PeriodicRoutine(engine::Ref<BattleBuff> buff);
    engine::Routine DelayRoutine(engine::Ref<BattleBuff> buff);
    engine::Routine Expire(engine::Ref<BattleBuff> buff);

    std::vector<engine::Ref<BattleBuff>> m_fakeBuffs;   // at most one for each vehicle, type and sign
    // Filled only by buffs that begin on the local player's unit.
    engine::OrderedMap<int, std::vector<int>> m_buffsOnMe;   // buff ids by performer

    engine::Injected<IGameController> m_gameController;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<BattleBuff::Factory> m_buffFactory;
    engine::Injected<BattleDataContainer> m_battleData;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
