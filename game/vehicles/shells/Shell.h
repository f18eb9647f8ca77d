#pragma once

#include "engine/base/Global.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"
#include "game/interfaces/fx/ShellNames.h"
#include "game/interfaces/vehicles/GunShellInfo.h"

#include <unordered_map>
#include <vector>

namespace engine
{
class Particles;
class Trail;
}

namespace KV
{
class IBattleController;
class IBuffController;
class IConsumableBattle;
class IEffects;
class ISoundSettings;
class IUnitBehaviour;
class ShellPool;
enum class Setting : int;

/// A pooled projectile. Every client flies every shell, but only the client that owns the shooter applies its damage.
class Shell : public engine::Component
{
public:
    static constexpr float SHELL_RADIUS = 0.21f;
    static constexpr int NO_VICTIM = -1;

    /// What a weapon gives a shell for one flight.
    struct Shot
    {
        int damage = 0;
        engine::LayerMask hitMask;
        bool isNetworkClone = false;   // it only flies and shows effects
        GunShellInfo info;
        int victimId = NO_VICTIM;   // the player whom a guided shell follows
        engine::Ref<IConsumableBattle> consumable = {};
        bool crit = false;
    };

    void Init(engine::Ref<IEffects> effects, engine::Ref<IBattleController> battleController, ShellPool& shellPool);
    /// Starts the flight from the place where the shell stands.
    virtual void Activate(const IUnitBehaviour& owner, Shot shot);
    /// Ends the flight and returns the shell to its pool.
    virtual void Disactivate();

    int Damage() const { return m_shot.damage; }
    void SetDamage(int damage) { m_shot.damage = damage; }
    float OwnerSpeed() const { return m_ownerSpeed; }
    void SetOwnerSpeed(float speed) { m_ownerSpeed = speed; }
    bool CritDamage() const { return m_shot.crit; }
    bool BotOwns() const;
    int FlightId() const { return m_id; }
    engine::Vec3 MoveDirection() const;
    std::string ToString() const;

    /// The flying shells of a player, as far as their templates set `trackingOwnersEnabled`.
    static const std::vector<engine::Ref<Shell>>& ActiveShells(int ownerId) { return (*m_allActiveShells)[ownerId]; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepActivate() override;
    void StepFrame() override;
    void StepDeactivate() override;

protected:
    /// Applies a hit and returns whether it stops the shell.
    virtual bool ShellHit(const engine::Hit& hit);
    /// Called in place of the flight once the shell has passed its range.
    virtual void RangeReached() { Disactivate(); }

    engine::Ref<IUnitBehaviour> Shooter() const;   // none when it has left the battle
    void ApplyDamage(IUnitBehaviour& attacker, IUnitBehaviour& victim, int damage, engine::Vec3 hitPoint);
    void Explosion(const engine::Hit& hit);
    void Advance(engine::Vec3 direction, float distance);
    bool IsOutOfRange() const { return m_flightDistance > m_shot.info.maxDistance; }

    Shot m_shot;
    int m_ownerId = 0;
    bool m_unitHit = false;

private:
    void ProcessShell();
    bool FliesThrough(engine::Collider& collider) const;
    std::vector<Setting> ApplyBuffs(const engine::Ref<IBuffController>& victim);

    static inline engine::Global<int> m_currentId;
    static inline engine::Global<std::unordered_map<int, std::vector<engine::Ref<Shell>>>> m_allActiveShells;

    bool m_trackingOwnersEnabled = false;
    ShellNames m_shellName = ShellNames::Machine;   // selects the hit effect

    int m_id = 0;
    float m_ownerSpeed = 0;
    float m_flightDistance = 0;
    std::vector<engine::Hit> m_hits;
    std::vector<engine::Ref<engine::Trail>> m_trails;
    std::vector<engine::Ref<engine::Particles>> m_particleSystems;
    engine::Ref<ISoundSettings> m_soundSettings;
    engine::Ref<IEffects> m_effects;
    engine::Ref<IBattleController> m_battleController;
    engine::Weak<ShellPool> m_pool;
};

/// A guided missile. The guidance is that of every shell that was given a victim.
class SACLOSMissile final : public Shell
{
};
}
