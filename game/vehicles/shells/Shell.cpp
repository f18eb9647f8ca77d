/*
 * Flies a pooled projectile, finds what it strikes and deals the result. Init comes first, then
 * Activate stores the Shot and switches the object on, and from then on StepFrame either ends the
 * flight at the range limit or sweeps ahead and moves. A collider in the way passes through
 * FliesThrough and ShellHit, which leads to ApplyDamage and ApplyBuffs, and a hit that stops the
 * shell ends in Explosion and the return to the pool. The flight counter and the lists of flying
 * shells are shared by all shells.
 */
#include "game/vehicles/shells/Shell.h"

#include "engine/base/Format.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/render/ground/Trail.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/DamageCalculator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/ICrashTrigger.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/fx/ISoundSettings.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/shells/IgnoreShellCollisionMark.h"
#include "game/vehicles/shells/ShellPool.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Shell)
ENGINE_CLASS(SACLOSMissile)
ENGINE_CLASS(IgnoreShellCollisionMark)

namespace
{
constexpr float sweepDrop = 0.2f;   // the sweep runs this far below the shell's centre
constexpr float leastBuffProbability = 0.001f;

/// The buff types that a shell can apply, each with the setting that holds its probability.
constexpr std::pair<Setting, Setting> buffProbabilities[] = {
    {Setting::RPM, Setting::RPMChangeProbability},
    {Setting::MovingSpeed, Setting::MoveSpeedChangeProbability},
    {Setting::BurningDamage, Setting::BurnProbability},
    {Setting::TurretSpeed, Setting::TurretSpeedChangeProbability},
    {Setting::OneShotProbability, Setting::OneShotProbability},
    {Setting::TurnSpeed, Setting::TurnSpeedChangeProbability},
};

// A buff whose type is missing from the table is never applied.
bool RollBuff(const BattleBuff& buff)
{
    for (auto [type, probabilitySetting] : buffProbabilities)
        if (type == buff.Type())
        {
            // The lower limit matters at a probability of 0: a roll of exactly 0 passes 0 <= 0,
            // but 0 >= 0.001 fails, so the buff stays off.
            float probability = buff.Settings()[probabilitySetting]->Current();
            return Random::Global().Range(0.f, 1.f) <= probability && probability >= leastBuffProbability;
        }
    return false;
}
}

void Shell::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("trackingOwnersEnabled", m_trackingOwnersEnabled)("shellName", m_shellName);
}

void Shell::StepCreate()
{
    m_trails = Here().AllBelow<Trail>(Inactive::Include);
    m_particleSystems = Here().AllBelow<Particles>(Inactive::Include);
    m_soundSettings = Here().Get<ISoundSettings>();
}

void Shell::Init(Ref<IEffects> effects, Ref<IBattleController> battleController, ShellPool& shellPool)
{
    m_effects = effects;
    m_battleController = battleController;
    m_pool = shellPool;
}

void Shell::Activate(const IUnitBehaviour& owner, Shot shot)
{
    // Owner and shot must be set before the object is switched on, because StepActivate files the
    // shell under m_ownerId.
    m_ownerId = owner.OwnerID();
    m_shot = std::move(shot);
    // Otherwise remains of the previous flight could show up in this one.
    for (const Ref<Trail>& trail : m_trails)
        trail->Clear();
    for (const Ref<Particles>& particles : m_particleSystems)
        particles->Clear();
    Here().SetActive(true);
}

void Shell::Disactivate()
{
    // Without this reset the next flight would start with the distance of this one and end too
    // early.
    m_flightDistance = 0;
    Here().SetActive(false);
    // The pool is held weakly. If it is gone, the shell stays inactive and is not queued again.
    if (Ref<ShellPool> pool = m_pool.Lock())
        pool->Return(*this);
}

void Shell::StepActivate()
{
    m_id = (*m_currentId)++;
    if (m_trackingOwnersEnabled)
        (*m_allActiveShells)[m_ownerId].push_back(*this);
}

void Shell::StepDeactivate()
{
    // Relies on m_ownerId being the same as in StepActivate, or the entry would stay in another
    // owner's list.
    if (m_trackingOwnersEnabled)
        std::erase((*m_allActiveShells)[m_ownerId], Ref<Shell>(*this));
}

bool Shell::BotOwns() const { return IBotDispatcher::IsBotId(m_ownerId); }

Vec3 Shell::MoveDirection() const { return Here().Forward(); }

Ref<IUnitBehaviour> Shell::Shooter() const { return m_battleController->Units().Get(m_ownerId); }

std::string Shell::ToString() const
{
    return Format(
        "Shell {{ shellName = {0}, shellType = {1}, ownerId = {2} }}", m_shellName, m_shot.info.type, m_ownerId);
}

// Flight

void Shell::StepFrame()
{
    // The range is tested before the move, so a flight can overshoot by up to a step: with a range
    // of 100 and steps of 30 the shell gets to 120 and ends in the next frame.
    if (IsOutOfRange())
        RangeReached();
    else
        ProcessShell();
}

void Shell::ProcessShell()
{
    // The sweep is as long as this frame's step, so a fast shell doesn't jump over a thin
    // collider. At a speed of 500 and a frame of 0.02 s it looks 10 units ahead.
    float step = m_shot.info.speed * Time().FrameTime();
    Vec3 origin = Here().Position() - Here().Up() * sweepDrop;
    Physics::SweepSphere(origin, SHELL_RADIUS, MoveDirection(), step, m_shot.hitMask, m_hits);
    // The order of the tests counts: ShellHit deals damage, so it must not run for a collider that
    // the shell flies through. If it returns false, the next hit gets its turn. After Explosion
    // the shell is back in its pool and must not be moved.
    for (const Hit& hit : m_hits)
        if (hit.What && !FliesThrough(*hit.What) && ShellHit(hit))
            return Explosion(hit);

    // A guided shell turns straight to its victim, with no limit on the turn. If the victim has
    // left the battle, it keeps its last direction.
    if (m_shot.victimId != NO_VICTIM)
        if (Ref<IUnitBehaviour> target = m_battleController->Units().Get(m_shot.victimId))
            Here().LookAt(target->Position());
    Advance(MoveDirection(), step);
}

void Shell::Advance(Vec3 direction, float distance)
{
    Here().SetPosition(Here().Position() + direction * distance);
    m_flightDistance += distance;
}

/// Destructible scenery is broken on the way.
bool Shell::FliesThrough(Collider& collider) const
{
    const SceneObject& object = collider.Here();
    if (object.Get<IgnoreShellCollisionMark>() || object.Tag == "ArmorZone")
        return true;
    Ref<ICrashTrigger> scenery = object.GetAbove<ICrashTrigger>();
    if (scenery)
        scenery->CallCrash(nullptr);
    return bool(scenery);
}

// Hits

bool Shell::ShellHit(const Hit& hit)
{
    Ref<IUnitBehaviour> victim = hit.What->Here().GetAbove<IUnitBehaviour>();
    Ref<IUnitBehaviour> shooter = Shooter();
    // Explosion reads this for the voice line about a miss, so stopping at a teammate is not
    // announced as one.
    m_unitHit = bool(victim);
    if (!victim || !shooter)
        return true;
    // The shell flies on through the vehicle that fired it.
    if (victim->OwnerID() == m_ownerId)
        return false;
    if (AreEnemies(*shooter, *victim))
        ApplyDamage(*shooter, *victim, victim->CalcDamage(m_shot.damage, hit.What, shooter), hit.Point);
    return true;
}

void Shell::ApplyDamage(IUnitBehaviour& attacker, IUnitBehaviour& victim, int damage, Vec3 hitPoint)
{
    // A clone must stop before the hit points, buffs and messages, or the same shot would count
    // again on each client.
    if (m_shot.isNetworkClone)
        return;
    // Absorption comes first, so that the victim and GiveDamage get the same reduced number.
    damage = DamageCalculator::CalculateDamageWithDamageAbsorption(damage, victim);
    victim.ChangeHitPoints(m_ownerId, damage, hitPoint, m_shot.info.type, m_shot.crit);

    std::vector<Setting> debuffs;
    if (m_shot.consumable)
    {
        victim.AddDamagedCritZones(m_shot.consumable->CritZoneTypes());
        // The shell of a destroyed attacker still does damage but no longer rolls its buffs.
        if (!attacker.IsDestroyed())
            debuffs = ApplyBuffs(victim.BuffController());
    }
    attacker.GiveDamage(victim, float(damage), m_shot.consumable ? m_shot.consumable->ID() : -1, debuffs);
}

/// Rolls each buff of the ammunition. Returns the types of the negative ones that were applied.
std::vector<Setting> Shell::ApplyBuffs(const Ref<IBuffController>& victim)
{
    std::vector<Setting> debuffs;
    for (const Ref<UserBuff>& carried : m_shot.consumable->Buffs())
    {
        IBuffDispatcher& buffs = victim->BuffDispatcher();
        // The roll is made here alone. StartBuff below carries the outcome to the other clients.
        Ref<BattleBuff> buff = buffs.CreateBattleBuff(*carried);
        if (!buff || !RollBuff(*buff))
            continue;
        buffs.AddBuff(victim, m_ownerId, buff->ID(), buff->Level(), buff->IsPremium(), false);
        Dispatcher::Send(EventId::StartBuff, EventInfo_U({victim->OwnerID(), m_ownerId, buff->ID(), buff->Level()}),
            EventTargetType::ToOthers, victim->OwnerID());
        if (buff->IsNegative())
            debuffs.push_back(buff->Type());
    }
    return debuffs;
}

void Shell::Explosion(const Hit& hit)
{
    if (hit.What)
        m_effects->Play(m_shellName, hit).Start();
    else
        m_effects->Play(m_shellName, nullptr, Here().Position(), Vec3::Up).Start();

    if (Ref<IUnitBehaviour> shooter = Shooter(); !m_unitHit && shooter && shooter->IsMine())
        StaticContainer::Instance().Event(Message::VoiceRequest, {VoiceEventKey::MissedShot});
    if (m_soundSettings)
        Tell(*m_soundSettings, Message::EffectRequest, {EffectTarget::Hit, true, false});
    // Comes last, because from here on the pool can give the shell to another shot.
    Disactivate();
}
}
