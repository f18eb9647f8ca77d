/*
 * Decides when a gun may fire and turns a trigger pull into shells. Three things run side by side:
 * the reload of the single shot, the reload of the magazine and the heat; IsReady combines them
 * with aiming and ammunition. MakeShot first reads the damage and the consumable, then lets
 * RegisterShot reset the reload, add heat and spend ammunition, and only then launches a shell
 * from the pool. Spending the last shell can charge the other slot, which also replaces the
 * vehicle's Damage setting unless it is a bot. UpdateReloadingProgress has to be called regularly
 * for either reload to advance.
 */
#include "game/vehicles/weapons/Weapon.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/SoundRequestType.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/ShellPoolManager.h"
#include "game/vehicles/shells/Shell.h"
#include "game/vehicles/weapons/IWeaponCarrier.h"

using namespace engine;

namespace KV
{
Weapon::Weapon(IBattleController& battleController, IWeaponCarrier& vehicle, GunShellInfo shellInfo)
    : m_battleController(battleController),
      m_vehicle(vehicle),
      m_shellInfo(std::move(shellInfo)),
      m_maxCage(Cut(vehicle.Settings()[Setting::Cage]->Max())),
      m_cageReloadingTime(vehicle.Settings()[Setting::Cooldown]->Max())
{
    // Spending is both the number of shells in a salvo and a factor of the reloading time. At zero
    // that time is 0, and UpdateReloadingProgress then adds no progress.
    if (m_shellInfo.spending <= 0)
        Log::Error(Format("Spending must be greater than zero. Spending = {0}", m_shellInfo.spending));
}

bool Weapon::IsReady() const
{
    return !m_vehicle->IsMine() ||
        (m_isCageReloadReady && m_isAimingReady && m_isReloaded && !IsOverheat() && !IsEmpty());
}

// Bots never run dry. For other vehicles, having no consumable loaded counts as empty.
bool Weapon::IsEmpty() const { return !m_vehicle->IsBot() && (!m_consumable || m_consumable->Amount()->Whole() == 0); }

bool Weapon::IsOverheat() const
{
    // Asks whether one more shot would still fit. With 0.3 heat a shot the bound is 0.7: at 0.6
    // the weapon may fire, which brings it to 0.9, and then it has to cool.
    return m_vehicle->IsMine() && m_heatingProgress > 1 - m_vehicle->GetHeating(m_shellInfo.type);
}

float Weapon::ReloadingTimeSeconds() const
{
    float rate = m_vehicle->GetROF(m_shellInfo.type);
    // At 30 shots a minute and a spending of 2 this is 60 / 30 * 2 = 4 seconds. A rate of zero
    // gives 0 instead of a division by zero.
    return rate > 0 ? FIRE_RATE_SECONDS / rate * m_shellInfo.spending : 0;
}

// Ammunition

Ref<IConsumableBattle> Weapon::AmmunitionIn(int slot) const
{
    return m_vehicle->InstalledBattleConsumables().GetBySlot(slot).As<IConsumableBattle>();
}

void Weapon::FirstCharge()
{
    Ref<IConsumableBattle> shells = AmmunitionIn(FIRST_AMMUNITION_SLOT);
    Ref<IConsumableBattle> reserve = AmmunitionIn(SECOND_AMMUNITION_SLOT);
    // An empty first slot is passed over only if the second has something installed; otherwise it
    // stays the choice, and Charge ignores it.
    if (!shells || (shells->Amount()->Minimum() && reserve))
        shells = reserve;
    if (shells)
    {
        Charge(shells, !m_vehicle->IsBot());
        // Comes after Charge, which sets the progress back to 0. m_isReloaded is still false here;
        // the next UpdateReloadingProgress finds the progress at 1 and sets it.
        InstantReload();
    }
    else if (m_vehicle->IsMine())
        Log::Error(m_vehicle->Name() + " Weapon was not be charged! shells == NULL");
}

void Weapon::Charge(const Ref<IConsumableBattle>& shells, bool changeDamage)
{
    if (!shells)
        return Log::Error("Weapon is not charged! " + m_vehicle->Name());
    // Choosing the loaded ammunition again must not restart the reload, and an empty slot must not
    // replace what is loaded.
    if (shells == m_consumable || shells->Amount()->Minimum())
        return;

    if (m_consumable)
        m_consumable->SetActive(false);
    m_consumable = shells;
    m_isReloaded = false;
    m_reloadingProgress = 0;
    shells->SetActive(true);
    if (changeDamage)
        TakeDamageOf(shells);
    AnnounceAmmunition();
}

/// What buffs have added to the damage stays, since they take exactly that back when they end.
void Weapon::TakeDamageOf(const Ref<IConsumableBattle>& shells)
{
    const IUnitBattle& unit = *m_vehicle->UnitBattle();
    Clamper fromBuffs = *m_vehicle->Settings()[Setting::Damage];
    // What remains is the share of the buffs: with a setting of 120 and plain damage of 100 it is
    // 20, so new ammunition of 150 gives 170. Before the first switch the unit's own setting
    // serves as the plain damage.
    fromBuffs.Subtract(m_plainDamage ? *m_plainDamage : *unit.Settings()[Setting::Damage]);
    m_plainDamage = unit.GetDamageByShell(shells, true, true);
    // A separate copy, because adding the buffs to m_plainDamage itself would make the next switch
    // take them for plain damage.
    Ref<Clamper> damage = New<Clamper>(*m_plainDamage);
    damage->Summ(fromBuffs);
    m_vehicle->Settings().Set(Setting::Damage, damage);
}

void Weapon::AnnounceAmmunition()
{
    m_vehicle->UnitBattle()->Event(Message::ConsumableUsed,
        {m_consumable->ID(), m_consumable->Amount(), m_consumable->SlotType(), m_vehicle->IsBot()});
}

/// After the last shell the weapon switches to the other ammunition slot.
void Weapon::SpendAmmunition()
{
    m_consumable->ChangeAmount(-1, false);
    AnnounceAmmunition();

    int slot = m_consumable->SlotID();
    if (m_consumable->Amount()->Whole() > 0 || (slot != FIRST_AMMUNITION_SLOT && slot != SECOND_AMMUNITION_SLOT))
        return;
    int otherSlot = slot == FIRST_AMMUNITION_SLOT ? SECOND_AMMUNITION_SLOT : FIRST_AMMUNITION_SLOT;
    // If the other slot is empty too, Charge leaves the spent consumable in place, and IsEmpty
    // then holds for any vehicle but a bot.
    if (Ref<IConsumableBattle> other = AmmunitionIn(otherSlot))
        Charge(other, !m_vehicle->IsBot());
}

// Reloading

void Weapon::InstantReload()
{
    m_reloadingProgress = 1;
    m_heatingProgress = 0;
    m_cageReloadingProgress = 0;
    m_isCageReloadReady = true;
    m_cage = m_maxCage;
}

void Weapon::ForcedRecharge()
{
    // The cage counts as full from the start of its reload, so a second call during the reload
    // changes nothing. What blocks firing meanwhile is m_isCageReloadReady.
    if (IsMaxCage())
        return;
    m_isCageReloadReady = false;
    m_cage = m_maxCage;
}

void Weapon::UpdateReloadingProgress(float deltaTime)
{
    // The single shot does not reload while the magazine does. In the call that completes the
    // magazine, the shot reload gets the full deltaTime as well.
    if (!m_isCageReloadReady)
    {
        m_cageReloadingProgress += deltaTime;
        if (m_cageReloadingProgress < m_cageReloadingTime)
            return;
        m_isCageReloadReady = true;
        m_cageReloadingProgress = 0;
    }
    if (m_isReloaded || IsEmpty())
        return;

    if (float seconds = ReloadingTimeSeconds(); seconds > 0)
        m_reloadingProgress += deltaTime / seconds;
    m_isReloaded = m_reloadingProgress >= 1;
    // Reached once per reload, since the check of m_isReloaded above ends the later calls.
    if (m_isReloaded && m_vehicle->IsMine())
        m_vehicle->SendMessageToFX(
            Message::EffectRequest, {SoundRequestType::Simple, EffectTarget::Reloading, true, true});
}

// Firing

void Weapon::RegisterShot(Sound sound)
{
    m_reloadingProgress = 0;
    m_isReloaded = false;
    m_heatingProgress += m_vehicle->GetHeating(m_shellInfo.type);
    // Sent before SpendAmmunition, which may change both the consumable and the damage reported
    // here.
    m_vehicle->Event(Message::StatisticUpdate,
        {StatisticParameter::Shots, 1.f, m_consumable ? m_consumable->ID() : -1,
            Cut(m_vehicle->Settings()[Setting::Damage]->Max())});

    if (--m_cage <= 0)
        ForcedRecharge();
    if (m_consumable)
        SpendAmmunition();

    Event(Message::WeaponUsed);
    if (sound == Sound::Play)
        m_vehicle->SendMessageToFX(Message::EffectRequest, {EffectTarget::Shot, true, true});
}

void Weapon::MakeShot(const Trigger& trigger, Sound sound)
{
    // Read before the shot is registered: the last shell of a slot switches the ammunition and the damage.
    Shell::Shot shot{.damage = Cut(m_vehicle->GetDamage()),
        .hitMask = trigger.hitMask,
        .isNetworkClone = !trigger.isMine,
        .info = m_shellInfo,
        .consumable = m_consumable};
    RegisterShot(sound);

    Vec3 muzzle = trigger.position + m_vehicle->TurretController()->ShotPoint()->Forward() * Shell::SHELL_RADIUS;
    Ref<Shell> shell =
        m_battleController->ShellPoolManager().GetShell(m_shellInfo.shellTemplateName, muzzle, trigger.rotation);
    if (!shell)
        return;

    // A bot deals the set damage without a roll or a critical hit. Reading it after RegisterShot
    // is fine, as switching ammunition leaves a bot's Damage setting alone.
    if (m_vehicle->IsBot())
        shot.damage = m_vehicle->Settings()[Setting::Damage]->Whole();
    else if (shot.consumable &&
        shot.consumable->Settings()[Setting::CritProbability]->Current() > Random::Global().Range(0.f, 1.f))
    {
        float factor = shot.consumable->Settings()[Setting::CritFactor]->Current();
        Log::Info(Format("CRIT: {0} * {1} = {2}", shot.damage, factor, float(shot.damage) * factor));
        shot.damage = Cut(float(shot.damage) * factor);
        shot.crit = true;
    }
    shell->SetOwnerSpeed(std::abs(trigger.currentAcceleration));
    shell->Activate(*m_vehicle, std::move(shot));
}
}
