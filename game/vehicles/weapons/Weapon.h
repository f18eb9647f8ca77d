#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/vehicles/GunShellInfo.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"

namespace KV
{
class Clamper;
class IBattleController;
class IWeaponCarrier;

/// The value of a vehicle's setting TypeOfWeapon.
ENGINE_ENUM(WeaponType, Automate = 0, MachineGun = 1, Shotgun = 2, Rocket = 3, DoubleRailgun = 4)

/// The gun of a battle vehicle: its ammunition, its magazine (the "cage"), and the reloading of shot and magazine.
class Weapon : public SenderBase, public virtual IUnitWeapon
{
public:
    static constexpr int FIRST_AMMUNITION_SLOT = SlotId::FirstAmmunition;
    static constexpr int SECOND_AMMUNITION_SLOT = SlotId::SecondAmmunition;

    /// One pull of the trigger.
    struct Trigger
    {
        engine::Vec3 position;
        engine::Rotation rotation;
        float currentAcceleration = 0;
        engine::LayerMask hitMask;
        bool isMine = false;   // this client simulates the vehicle, so its shells do damage
    };

    /// The magazine starts empty: call InstantReload.
    Weapon(IBattleController& battleController, IWeaponCarrier& vehicle, GunShellInfo shellInfo);

    /// Always true for any vehicle but the player's own.
    bool IsReady() const override;
    bool IsCageReady() const override { return m_isCageReloadReady; }
    int CurrentCage() const override { return m_cage; }
    float CageReloadingTime() const override { return m_cageReloadingTime; }
    void ForcedRecharge() override;
    engine::Ref<IConsumableBattle> Consumable() const override { return m_consumable; }

    bool IsMaxCage() const { return m_cage == m_maxCage; }
    bool IsReloaded() const { return m_isReloaded; }
    void SetIsReloaded(bool value) { m_isReloaded = value; }
    bool IsAimingReady() const { return m_isAimingReady; }
    void SetIsAimingReady(bool value) { m_isAimingReady = value; }
    bool IsEmpty() const;
    bool IsOverheat() const;
    float HeatingProgress() const { return m_heatingProgress; }
    void SetHeatingProgress(float heat) { m_heatingProgress = heat; }
    float ReloadingProgress() const { return IsEmpty() ? 0 : m_reloadingProgress; }
    void SetReloadingProgress(float share) { m_reloadingProgress = share; }
    float ReloadingTimeSeconds() const;
    float ReloadRemainingSeconds() const { return ReloadingTimeSeconds() * (1 - ReloadingProgress()); }
    const GunShellInfo& PrimaryShellInfo() const { return m_shellInfo; }

    /// Loads the ammunition of the first slot that has any installed.
    void FirstCharge();
    void Charge(const engine::Ref<IConsumableBattle>& shells, bool changeDamage);
    void InstantReload();
    void UpdateReloadingProgress(float deltaTime);
    void AimCooldownProcess() { m_isAimingReady = true; }

    virtual void Shoot(Trigger trigger) { MakeShot(trigger, Sound::Play); }

protected:
    /// Of the shells of a salvo only the first plays the shot effect.
    enum class Sound
    {
        Play,
        Skip,
    };

    void MakeShot(const Trigger& trigger, Sound sound);
    int ShellsPerSalvo() const { return engine::Cut(m_shellInfo.spending); }

private:
    static constexpr float FIRE_RATE_SECONDS = 60;

    void RegisterShot(Sound sound);
    void SpendAmmunition();
    void TakeDamageOf(const engine::Ref<IConsumableBattle>& shells);
    void AnnounceAmmunition();
    engine::Ref<IConsumableBattle> AmmunitionIn(int slot) const;

    engine::Ref<IBattleController> m_battleController;
    engine::Ref<IWeaponCarrier> m_vehicle;
    GunShellInfo m_shellInfo;
    engine::Ref<Clamper> m_plainDamage;   // of the loaded ammunition, without buffs
    engine::Ref<IConsumableBattle> m_consumable;

    int m_cage = 0;
    int m_maxCage;
    float m_cageReloadingTime;   // seconds
    float m_cageReloadingProgress = 0;   // seconds
    bool m_isCageReloadReady = true;
    float m_reloadingProgress = 0;   // of the single shot, 0 to 1
    bool m_isReloaded = false;
    bool m_isAimingReady = false;
    float m_heatingProgress = 0;
};
}
