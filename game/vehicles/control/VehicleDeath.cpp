/*
 * Carries a vehicle through hits, death and respawn, and hands bots over when the master client
 * changes. Hits go to ShellHitDispatcher; the damage event is handled by OnUnitTakesDamage, which
 * sends UnitKilled when the armor has run out. Death does the actual work of dying: it leaves the
 * bases, explodes, informs the local player and stops the buffs. The destroyed flag ties these
 * steps together, as it stops a second kill event, a second explosion and the revival of a dead
 * bot.
 */
#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/bots/IBotAI.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/shells/ShellHitDispatcher.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Hits

void VehicleController::ChangeHitPoints(int attackerID, int delta, Vec3 hitPoint, ShellType shellType, bool crit)
{
    // The hit point is stored relative to the vehicle, so it stays on the same spot of the hull
    // while the vehicle moves on.
    ShellHitDispatcher::AccumulateDamage(*this, attackerID, delta, Transform()->ToLocal(hitPoint), shellType);
}

void VehicleController::OnUnitTakesDamage(EventId, const EventInfo& info)
{
    // Item 1 holds the damage, item 2 the attacker's id and item 3 the shell type; the sender has
    // to keep this order.
    const auto& items = info.As<EventInfo_U>();
    const int attacker = items.Item(2).As<int>();
    if (attacker < 0 || !IsAboutMe(info))
        return;
    // Armor of 1 still lives, 0 is dead. The kill is sent twice because one target reaches the
    // other clients and the other this one. The flag keeps later hits on a wreck from reporting
    // the kill again.
    if (!IsDestroyed() && m_hpSystem->Armor() < 1)
        for (EventTargetType target : {EventTargetType::ToOthers, EventTargetType::Local})
            Dispatcher::Send(EventId::UnitKilled, EventInfo_II(OwnerID(), attacker), target);
    if (ShellType(items.Item(3).As<int>()) == ShellType::Usual)
        m_damage.CountTaken(items.Item(1).As<int>());
}

// Death and respawn

void VehicleController::Death(int attackerId)
{
    if (m_baseDispatcher)
        m_baseDispatcher->RemoveCapturer(*this);
    Explode();

    // The local player may not be in the list yet, hence the test of `me`. PlayerData() is tested
    // because AnnounceKillByMe dereferences it.
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    if (IsMine())
        AnnounceOwnDeath(attackerId);
    else if (me && me->ID() == attackerId && PlayerData())
        m_damage.AnnounceKillByMe();

    m_buffDispatcher->StopBuffsByVehicle(*this);
    // Only a copy that this client doesn't simulate is removed, and this comes last because the
    // steps above still use the vehicle.
    if (!IsSimulated())
        Destroy(Transform());
}

void VehicleController::AnnounceOwnDeath(int attackerId)
{
    Event(Message::Death, {attackerId});
    m_damage.AnnounceKillOfMe(attackerId);
    // Once the battle has ended, a death no longer changes the unit's record.
    if (UnitBattle() && !m_mainData->BattleEnded())
        UnitBattle()->SetIsDestroyed(true);
    Event(Message::StatisticUpdate, {StatisticParameter::Deaths, 1.f});
    ResetConsumables();
}

void VehicleController::Explode()
{
    // Makes repeated calls harmless: the explosion, the TargetDestroyed event and the reload
    // happen once per life.
    if (IsDestroyed())
        return;
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Explosion, true});
    SetIsDestroyed(true);
    TargetDestroyed()();
    if (IsSimulated())
        m_mainWeapon->InstantReload();
}

void VehicleController::Respawn(Vec3 position, Rotation rotation, bool restoreLife, bool firstTime)
{
    if (restoreLife)
        m_hpSystem->SetArmor(Data().maxArmor, -1, 0, false);
    // Sent even when the armor isn't restored, and only on this client.
    Dispatcher::Send(EventId::UnitHealthChanged,
        EventInfo_U({OwnerID(), -1, 0, Settings()[Setting::HP]->Vector3(), false}), EventTargetType::Local);

    m_logger->Log(this, "Respawn to {0}", position);
    RigidBody().SetPosition(position);
    RigidBody().SetTurn(rotation);
    // Counting starts afresh from the new place, so that the jump there isn't taken for distance
    // driven.
    RestartOdometer(position);
    m_logger->Log(this, "Position after respawn {0}", Position());
}

// Change of the master client

void VehicleController::ReanimateBot() { BotAI()->SubscribeBehaviour(); }

void VehicleController::OnIamMaster(EventId, const EventInfo&)
{
    if (!IsBot() || IsDestroyed())
        return;
    // Without a rigid body, an AI and a current behaviour the bot can't be revived; it then gets
    // no consumables and no first charge either.
    if (!UnitOptions().rigidbody || !BotAI() || !BotAI()->CurrentBehaviour())
        return Log::Error(Format("ReanimateBot не вызвано при получении мастера (IsDestroyed = {0})", IsDestroyed()));
    ReanimateBot();
    m_consumables.InstallOfBot();
    m_mainWeapon->FirstCharge();
}

void VehicleController::OnMasterSwitched(EventId, const EventInfo& info)
{
    const bool tookMasterRole = info.As<EventInfo_B>().bool1;
    // The role is only ever gained here. A bot's vehicle becomes simulated when this client takes
    // the master role; one that is simulated already stays so, even if the event says false.
    SetSimulated((tookMasterRole && IsBot()) || IsSimulated());
    m_buffs.EndBuffsOfFormerMaster();
}
}
