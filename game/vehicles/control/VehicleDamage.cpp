#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/ICritZoneController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/bots/BotAI.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/TypeEventBattleCentralNotification.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/shells/ShellHitDispatcher.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Hits

float VehicleController::GetDamage() const { return std::trunc(Settings()[Setting::Damage]->RandomValue()); }

int VehicleController::CalcDamage(int attack, Ref<Collider> collider, Ref<IUnitBehaviour> performer)
{
    return m_critZoneController ? Cut(float(attack) * m_critZoneController->GetCoefficient(collider)) : attack;
}

void VehicleController::ChangeHitPoints(int attackerID, int delta, Vec3 hitPoint, ShellType shellType, bool crit)
{
    ShellHitDispatcher::AccumulateDamage(*this, attackerID, delta, m_transform->ToLocal(hitPoint), shellType);
}

void VehicleController::AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes)
{
    m_damagedCritZones.clear();
    for (CritZoneType zone : zoneTypes)
        if (!std::ranges::count(m_damagedCritZones, zone))
            m_damagedCritZones.push_back(zone);
}

void VehicleController::DamageCritZones(int damage, const std::vector<CritZoneType>& zones)
{
    if (m_critZoneController)
        for (CritZoneType zone : zones)
            m_critZoneController->ChangeHealth(damage, zone);
}

void VehicleController::GiveDamage(
    IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs)
{
    if (!IsSimulated() || std::ranges::count(debuffs, Setting::Water))
        return;
    if (IsMine())
    {
        Event(Message::StatisticUpdate,
            {StatisticParameter::Damage, victim.UnitBattle()->ID(), damage, consumableId, victim.Data().innerId,
                debuffs});
        Event(Message::StatisticUpdate, {StatisticParameter::Experience, Cut(damage)});
    }
    else if (std::ranges::count(debuffs, Setting::DamageBarrel))
        return;   // the player's own sums leave these out, too
    else if (Ref<IUIPlayer> bot = m_mainData->PlayerListInfo().GetPlayer(OwnerID()))
        bot->ChangeStatisticItem(StatisticParameter::Damage, Cut(damage), false);
    else
        Log::Error(Format("Attacker was not found in playerList! {0}", OwnerID()));
}

void VehicleController::OnUnitTakesDamage(EventId, const EventInfo& info)
{
    const auto& items = info.As<EventInfo_U>();
    const int attacker = items.Item(2).As<int>();
    if (attacker < 0 || !IsAboutMe(info))
        return;
    if (!m_isDestroyed && m_hpSystem->Armor() < 1)
        for (EventTargetType target : {EventTargetType::ToOthers, EventTargetType::Local})
            Dispatcher::Send(EventId::UnitKilled, EventInfo_II(OwnerID(), attacker), target);
    if (ShellType(items.Item(3).As<int>()) == ShellType::Usual)
    {
        m_battleStatistics->BattleStats()["TakenDamage"] += items.Item(1).As<int>();
        m_battleStatistics->BattleStats()["TakenHits"] += 1;
    }
}

// Death and respawn

void VehicleController::Death(int attackerId)
{
    if (m_baseDispatcher)
        m_baseDispatcher->RemoveCapturer(*this);
    Explode();

    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    if (IsMine())
        AnnounceOwnDeath(attackerId);
    else if (me && me->ID() == attackerId && m_playerData)
        AnnounceKillByMe();

    m_buffDispatcher->StopBuffsByVehicle(*this);
    if (!IsSimulated())
        Destroy(m_transform);
}

void VehicleController::AnnounceOwnDeath(int attackerId)
{
    Event(Message::Death, {attackerId});
    if (UnitBattle() && !m_mainData->BattleEnded())
        UnitBattle()->SetIsDestroyed(true);
    Event(Message::StatisticUpdate, {StatisticParameter::Deaths, 1.f});
    ResetConsumables();
}

void VehicleController::AnnounceKillByMe()
{
    using Kind = TypeEventBattleCentralNotification;
    bool isRevenge = m_playerListController->MyKiller() == m_playerData->ID();
    Params notification{isRevenge ? Kind::Revenge : Kind::UnitDestroyed, m_playerData->Name()};
    m_ui->Reaction(Message::BattleCentralNotification, notification);
}

void VehicleController::Explode()
{
    if (m_isDestroyed)
        return;
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Explosion, true});
    SetIsDestroyed(true);
    m_targetDestroyed();
    if (IsSimulated())
        m_mainWeapon->InstantReload();
}

void VehicleController::SetIsDestroyed(bool value)
{
    if (value == m_isDestroyed)
        return;
    m_isDestroyed = value;
    if (value)
    {
        Here().Name += "[Dead]";
        m_transform->SetActive(false);
    }
    m_logger->Log(this, "IsDestoyed = {0}", value);
}

void VehicleController::Respawn(Vec3 position, Rotation rotation, bool restoreLife, bool firstTime)
{
    if (restoreLife)
        m_hpSystem->SetArmor(m_data->maxArmor, -1, 0, false);
    Dispatcher::Send(EventId::UnitHealthChanged,
        EventInfo_U({OwnerID(), -1, 0, Settings()[Setting::HP]->Vector3(), false}), EventTargetType::Local);

    m_logger->Log(this, "Respawn to {0}", position);
    RigidBody().SetPosition(position);
    RigidBody().SetTurn(rotation);
    m_storedVehiclePosition = position;   // the odometer does not count the jump
    m_logger->Log(this, "Position after respawn {0}", Position());
}

// Change of the master client

void VehicleController::ReanimateBot() { BotAI()->SubscribeBehaviour(); }

void VehicleController::OnIamMaster(EventId, const EventInfo&)
{
    if (!IsBot() || m_isDestroyed)
        return;
    if (!m_opts->rigidbody || !BotAI() || !BotAI()->CurrentBehaviour())
        return Log::Error(Format("ReanimateBot не вызвано при получении мастера (IsDestroyed = {0})", m_isDestroyed));
    ReanimateBot();
    InstallBotConsumables();
    m_mainWeapon->FirstCharge();
}

void VehicleController::OnMasterSwitched(EventId, const EventInfo& info)
{
    const bool tookMasterRole = info.As<EventInfo_B>().bool1;
    SetSimulated((tookMasterRole && IsBot()) || IsSimulated());
    EndLocalBuffsOfBots();
}
}
