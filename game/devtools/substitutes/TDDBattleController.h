/*
 * Gives sandbox vehicles a battle to live in without rounds, clock or teams. What really works is
 * the register of units, the shell pool that StepCreate makes and the flag for the battle's end;
 * the other queries return constants or empty values, and the other requests are accepted without
 * effect. Vehicles enter by AddUnit or SetUnits and are read back through Units.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

namespace KV
{
class IEffects;

/// A battle that is always on, with a register of vehicles and a shell pool. It delivers no message.
class TDDBattleController final : public Substitute<IBattleController>
{
public:
    bool BattleEnded() const override { return m_battleEnded; }
    // Changes only what BattleEnded returns; BattleStarted and BattleIsOn stay true.
    void SetBattleEnded(bool hasEnded) { m_battleEnded = hasEnded; }
    engine::Ref<KV::Skidmarks> Skidmarks() const override { return {}; }
    engine::LayerMask HitMask() const override { return {}; }
    bool SpectatorMode() const override { return false; }
    bool IsEnoughPlayers() const override { return false; }
    void SetIsEnoughPlayers(bool value) override {}
    // The map is one static object handed out by reference, so an entry that a caller adds stays
    // there for later callers.
    engine::OrderedMap<int, engine::Ref<PlayerStat>>& GameStat() override
    {
        return Empty<engine::OrderedMap<int, engine::Ref<PlayerStat>>>();
    }
    const engine::OrderedMap<int, engine::Ref<TankData>>& UnitsData() const override
    {
        return Empty<engine::OrderedMap<int, engine::Ref<TankData>>>();
    }
    // The data is dropped, and UnitsData goes on returning the shared empty map.
    void SetUnitsData(engine::OrderedMap<int, engine::Ref<TankData>> data) override {}
    const engine::OrderedMap<int, engine::Ref<IUnitBehaviour>>& Units() const override { return m_units; }
    void SetUnits(engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> units) override { m_units = units; }
    // No vehicle counts as the own one, even if some are registered.
    engine::Ref<IUnitBehaviour> CurrentUnit() const override { return {}; }
    int TimeRemaining() const override { return 0; }
    float TimeInBattleHost() const override { return 0; }
    float TimeInBattlePhoton() const override { return 0; }
    float TimeAfterStartBattlePhoton() const override { return 0; }
    int TimeToCloseRoom() const override { return 0; }
    bool NormalDisconnect() const override { return false; }
    engine::LayerMask TerrainLayerMask() const override { return {}; }
    bool PlayerInBattle() const override { return false; }
    bool BattleStarted() const override { return true; }
    bool BattleIsOn() const override { return true; }
    bool IsTutorial() const override { return false; }
    // Valid only after StepCreate, which fills the pointer dereferenced here.
    KV::ShellPoolManager& ShellPoolManager() const override { return *m_shellPoolManager; }
    // Empty whatever the register holds; code that needs the vehicles has to go through Units. The
    // same goes for the lookup by player id below.
    std::vector<engine::Ref<IUnitBehaviour>> GetUnitsByTeam(int team) const override { return {}; }
    engine::Ref<IUnitBehaviour> GetUnitByPlayerID(int playerId) const override { return {}; }
    void SetMainVehicle(engine::Ref<IUnitBehaviour> vehicle) override {}
    void ExitToHangar(bool normalExit) override {}
    void EndBattle(EndBattleCause cause, bool layoutRequest) override {}
    void AddUnit(int playerID, IUnitBehaviour& unit) override { m_units.Set(playerID, unit); }
    // Of the two ways out to the hangar, only this one does something: it empties the register.
    void ExitToHangarAfterDisconnect() override { m_units = {}; }
    void AddActiveAbility(IConsumable& consumable) override {}
    void RemoveActiveAbility(IConsumable& consumable) override {}
    void RegisterMaster(engine::Ref<IMaster> master) override {}
    void SetBattlePausedFlag(bool value) override {}

    std::string Description() const override { return ""; }
    void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) override {}
    // Overrides the base's version, which throws, so that messages sent to this battle are ignored
    // instead of ending in an exception.
    void Reaction(Message message, engine::Params& parameters) override {}
    void StepCreate() override;

private:
    bool m_battleEnded = false;
    engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> m_units;
    engine::Ref<KV::ShellPoolManager> m_shellPoolManager;
    engine::Injected<IEffects> m_effects;
};
}
