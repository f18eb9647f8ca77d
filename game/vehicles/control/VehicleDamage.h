#pragma once

#include "engine/base/objects/Injected.h"

namespace engine
{
class Collider;
class SceneObject;
}

namespace KV
{
class IBattleStatistics;
class ICritZoneController;
class IMainData;
class IPlayerListController;
class IUI;
class IUnitBehaviour;
class VehicleState;
enum class CritZoneType : int;
enum class Setting : int;

/// The damage that a vehicle takes and gives: its crit zones, and what the statistics count.
class VehicleDamage
{
public:
    explicit VehicleDamage(VehicleState& vehicle) : m_vehicle(vehicle) {}

    void FindCritZones(const engine::SceneObject& model);
    engine::Ref<ICritZoneController> CritZones() const { return m_critZones; }   // may be absent
    int ScaledByZone(int attack, const engine::Ref<engine::Collider>& collider) const;
    void DamageZones(int damage, const std::vector<CritZoneType>& zones);
    const std::vector<CritZoneType>& DamagedZones() const { return m_damagedZones; }   // that the last hit damaged
    void SetDamagedZones(const std::vector<CritZoneType>& zones);

    void CountTaken(int damage);
    void CountGiven(IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs);
    /// Tells the local player, who has killed this vehicle.
    void AnnounceKillByMe();
    /// Tells the local player, whose vehicle this was, who has killed it.
    void AnnounceKillOfMe(int attackerId);

private:
    VehicleState& m_vehicle;
    engine::Ref<ICritZoneController> m_critZones;
    std::vector<CritZoneType> m_damagedZones;

    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IUI> m_ui;
};
}
