/*
 * Scales attacks by the crit zone they strike, passes damage on to the zones, remembers which
 * zones the last hit damaged, counts damage for the statistics and tells the local player about
 * kills. The zone methods depend on FindCritZones: while it has found no controller, attacks keep
 * their full value and no zone loses health. Damage taken goes straight into the battle
 * statistics. Damage given takes one of two paths: messages from the player's own vehicle, or a
 * direct entry in the player list for another vehicle simulated here.
 */
#include "game/vehicles/control/VehicleDamage.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/ICritZoneController.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/TypeEventBattleCentralNotification.h"
#include "game/vehicles/control/VehicleState.h"

using namespace engine;

namespace KV
{
// Crit zones

void VehicleDamage::FindCritZones(const SceneObject& model) { m_critZones = model.Get<ICritZoneController>(); }

int VehicleDamage::ScaledByZone(int attack, const Ref<Collider>& collider) const
{
    // The product is formed in float and made whole only at the end, so a coefficient of 1.5 turns
    // an attack of 100 into 150.
    return m_critZones ? Cut(float(attack) * m_critZones->GetCoefficient(collider)) : attack;
}

void VehicleDamage::DamageZones(int damage, const std::vector<CritZoneType>& zones)
{
    // Each listed zone gets the full damage; it is not shared out. Duplicates are not filtered
    // here, so a zone listed twice is changed twice.
    if (m_critZones)
        for (CritZoneType zone : zones)
            m_critZones->ChangeHealth(damage, zone);
}

void VehicleDamage::SetDamagedZones(const std::vector<CritZoneType>& zones)
{
    // Replaces the previous hit's zones and keeps the order of first appearance: A, B, A is stored
    // as A, B. Don't pass in DamagedZones() itself, as the list would be emptied before it is
    // read.
    m_damagedZones.clear();
    for (CritZoneType zone : zones)
        if (!std::ranges::count(m_damagedZones, zone))
            m_damagedZones.push_back(zone);
}

// Statistics

void VehicleDamage::CountTaken(int damage)
{
    m_battleStatistics->BattleStats()["TakenDamage"] += damage;
    m_battleStatistics->BattleStats()["TakenHits"] += 1;
}

void VehicleDamage::CountGiven(
    IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs)
{
    // Only the client that simulates the attacker counts, so that one hit isn't counted again on
    // other clients. Damage with the Water debuff is left out for players and bots alike.
    if (!m_vehicle.IsSimulated() || std::ranges::count(debuffs, Setting::Water))
        return;
    if (m_vehicle.IsMine())
    {
        m_vehicle.Event(Message::StatisticUpdate,
            {StatisticParameter::Damage, victim.UnitBattle()->ID(), damage, consumableId, victim.Data().innerId,
                debuffs});
        // Experience follows the damage one to one, but as a whole number, while the Damage
        // message above keeps the fraction.
        m_vehicle.Event(Message::StatisticUpdate, {StatisticParameter::Experience, Cut(damage)});
    }
    else if (std::ranges::count(debuffs, Setting::DamageBarrel))
        return;   // the player's own sums leave these out, too
    else if (Ref<IUIPlayer> bot = m_mainData->PlayerListInfo().GetPlayer(m_vehicle.OwnerID()))
        bot->ChangeStatisticItem(StatisticParameter::Damage, Cut(damage), false);
    else
        Log::Error(Format("Attacker was not found in playerList! {0}", m_vehicle.OwnerID()));
}

void VehicleDamage::AnnounceKillByMe()
{
    using Kind = TypeEventBattleCentralNotification;
    const IUIPlayer& victim = *m_vehicle.PlayerData();
    // It is revenge if the player of this vehicle is the one noted as the local player's killer.
    // PlayerData() is dereferenced unchecked above, so callers test it first, as Death does.
    const bool isRevenge = m_playerListController->MyKiller() == victim.ID();
    Tell(*m_ui, Message::BattleCentralNotification, {isRevenge ? Kind::Revenge : Kind::UnitDestroyed, victim.Name()});
}

void VehicleDamage::AnnounceKillOfMe(int attackerId)
{
    // Destroying oneself brings no notification. An attacker id that isn't in the player list,
    // such as -1, is passed over silently below.
    if (attackerId == m_vehicle.OwnerID())
        return;
    if (Ref<IUIPlayer> attacker = m_mainData->PlayerListInfo().GetPlayer(attackerId))
        Tell(*m_ui, Message::BattleCentralNotification,
            {TypeEventBattleCentralNotification::OwnUnitDestroyed, attacker->Name()});
}
}
