/*
 * Presents a battle whose state is whatever the test has put into the fields. Statistics, unit
 * data, units and the running abilities can be changed through the interface, while time, phase
 * and tutorial queries give fixed answers. Calls that would end the battle, leave it or add a unit
 * do nothing, so a test that needs their outcome has to set the fields itself.
 */
#pragma once

#include "game/interfaces/battle/IBattleController.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// A battle that stands still.
class FakeBattleController final : public FakeService<IBattleController>
{
public:
    bool battleEnded{};
    // The type needs its namespace because the method of the same name hides it inside the class.
    // The same goes for ShellPoolManager below.
    engine::Ref<KV::Skidmarks> skidmarks;
    engine::LayerMask hitMask;
    bool isEnoughPlayers{};
    engine::OrderedMap<int, engine::Ref<PlayerStat>> gameStat;
    engine::OrderedMap<int, engine::Ref<TankData>> unitsData;
    engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> units;
    engine::Ref<IUnitBehaviour> currentUnit;
    // Plain pointers that own nothing: a consumable has to be removed before it goes away.
    std::vector<IConsumable*> activeAbilities;   // whose timers run

    bool BattleEnded() const override { return battleEnded; }
    engine::Ref<KV::Skidmarks> Skidmarks() const override { return skidmarks; }
    engine::LayerMask HitMask() const override { return hitMask; }
    bool SpectatorMode() const override { return false; }
    bool IsEnoughPlayers() const override { return isEnoughPlayers; }
    void SetIsEnoughPlayers(bool value) override { isEnoughPlayers = value; }
    // Hands out the map for writing, so callers add statistics without a setter.
    engine::OrderedMap<int, engine::Ref<PlayerStat>>& GameStat() override { return gameStat; }
    const engine::OrderedMap<int, engine::Ref<TankData>>& UnitsData() const override { return unitsData; }
    void SetUnitsData(engine::OrderedMap<int, engine::Ref<TankData>> data) override { unitsData = data; }
    const engine::OrderedMap<int, engine::Ref<IUnitBehaviour>>& Units() const override { return units; }
    // The parameter hides the field, hence this.
    void SetUnits(engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> units) override { this->units = units; }
    engine::Ref<IUnitBehaviour> CurrentUnit() const override { return currentUnit; }
    int TimeRemaining() const override { return 0; }
    float TimeInBattleHost() const override { return 0; }
    float TimeInBattlePhoton() const override { return 0; }
    float TimeAfterStartBattlePhoton() const override { return 0; }
    int TimeToCloseRoom() const override { return 0; }
    bool NormalDisconnect() const override { return false; }
    engine::LayerMask TerrainLayerMask() const override { return {}; }
    bool PlayerInBattle() const override { return false; }
    bool BattleStarted() const override { return false; }
    bool BattleIsOn() const override { return false; }
    bool IsTutorial() const override { return false; }
    // There is no pool to refer to and a reference cannot be empty, so this has no result to give.
    KV::ShellPoolManager& ShellPoolManager() const override { Unused(); }
    std::vector<engine::Ref<IUnitBehaviour>> GetUnitsByTeam(int team) const override { return {}; }
    // Finds nobody, even when units holds a vehicle under that player's id.
    engine::Ref<IUnitBehaviour> GetUnitByPlayerID(int playerId) const override { return {}; }
    void SetMainVehicle(engine::Ref<IUnitBehaviour> vehicle) override {}
    void ExitToHangar(bool normalExit) override {}
    void EndBattle(EndBattleCause cause, bool layoutRequest) override {}
    void AddUnit(int playerID, IUnitBehaviour& unit) override {}
    void ExitToHangarAfterDisconnect() override {}
    void AddActiveAbility(IConsumable& consumable) override { activeAbilities.push_back(&consumable); }
    // Compares addresses, so it removes every entry for this very object and does nothing if there
    // is none.
    void RemoveActiveAbility(IConsumable& consumable) override { std::erase(activeAbilities, &consumable); }
    void RegisterMaster(engine::Ref<IMaster> master) override {}
    void SetBattlePausedFlag(bool value) override {}
};
}
