#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IConsumable;
class IMaster;
class IUnitBehaviour;
class PlayerStat;
class ShellPoolManager;
class Skidmarks;
class TankData;
enum class EndBattleCause : int;

/// The running battle's vehicles and clock.
class IBattleController : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool BattleEnded() const = 0;   // and reported to the server; see IMainData::BattleEnded for the decision
    virtual engine::Ref<KV::Skidmarks> Skidmarks() const = 0;
    virtual engine::LayerMask HitMask() const = 0;
    virtual bool SpectatorMode() const = 0;
    virtual bool IsEnoughPlayers() const = 0;
    virtual void SetIsEnoughPlayers(bool value) = 0;
    virtual engine::OrderedMap<int, engine::Ref<PlayerStat>>& GameStat() = 0;   // players enter themselves
    virtual const engine::OrderedMap<int, engine::Ref<TankData>>& UnitsData() const = 0;
    virtual void SetUnitsData(engine::OrderedMap<int, engine::Ref<TankData>> data) = 0;
    /// By player id. A vehicle that left keeps its key with an empty value.
    virtual const engine::OrderedMap<int, engine::Ref<IUnitBehaviour>>& Units() const = 0;
    virtual void SetUnits(engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> units) = 0;
    virtual engine::Ref<IUnitBehaviour> CurrentUnit() const = 0;
    virtual int TimeRemaining() const = 0;   // seconds, 0 to 10000
    virtual float TimeInBattleHost() const = 0;   // by this client's clock
    virtual float TimeInBattlePhoton() const = 0;   // by the room's clock
    virtual float TimeAfterStartBattlePhoton() const = 0;   // since the master opened the room
    virtual int TimeToCloseRoom() const = 0;
    virtual bool NormalDisconnect() const = 0;
    virtual engine::LayerMask TerrainLayerMask() const = 0;
    virtual bool PlayerInBattle() const = 0;
    virtual bool BattleStarted() const = 0;
    virtual bool BattleIsOn() const = 0;   // started and not paused
    virtual bool IsTutorial() const = 0;
    virtual KV::ShellPoolManager& ShellPoolManager() const = 0;
    /// The living ones. -1 stands for the own team.
    virtual std::vector<engine::Ref<IUnitBehaviour>> GetUnitsByTeam(int team) const = 0;
    virtual engine::Ref<IUnitBehaviour> GetUnitByPlayerID(int playerId) const = 0;
    virtual void SetMainVehicle(engine::Ref<IUnitBehaviour> vehicle) = 0;
    virtual void ExitToHangar(bool normalExit) = 0;
    virtual void EndBattle(EndBattleCause cause, bool layoutRequest) = 0;
    virtual void AddUnit(int playerID, IUnitBehaviour& unit) = 0;
    virtual void ExitToHangarAfterDisconnect() = 0;
    virtual void AddActiveAbility(IConsumable& consumable) = 0;   // its timers run from now on
    virtual void RemoveActiveAbility(IConsumable& consumable) = 0;
    virtual void RegisterMaster(engine::Ref<IMaster> master) = 0;
    virtual void SetBattlePausedFlag(bool value) = 0;
};
}
