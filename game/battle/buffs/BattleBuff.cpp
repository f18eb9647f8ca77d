/*
 * Applies one buff to a vehicle and takes it back. Begin ties the buff to the vehicle's
 * controller, removes and blocks the buffs it displaces and hands itself to the dispatcher. Apply
 * then changes either the vehicle's parameters or those of its shells, while End revokes a Timer
 * buff and lifts the block. Hit points can go their own way through Heal and DealDamage. A fake
 * buff shows its effect and blocks others, but changes no parameters.
 */
#include "game/interfaces/battle/buffs/BattleBuff.h"

#include "game/battle/buffs/BattleBuffFactory.h"
#include "game/battle/buffs/BlockedBuffs.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IUnitClassIndicators.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/interfaces/vehicles/ShellType.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int noConsumable = -1;

/// Probabilities are added as they stand, also by a buff that is applied by percents.
bool IsProbability(Setting name)
{
    constexpr Setting probabilities[] = {Setting::BurnProbability, Setting::DamageAbsorptionProbability,
        Setting::TurretSpeedChangeProbability, Setting::MoveSpeedChangeProbability, Setting::RPMChangeProbability,
        Setting::TurnSpeedChangeProbability};
    return std::ranges::count(probabilities, name) > 0;
}
}

Ref<BattleBuff> BattleBuff::Factory::Create(UnitsDB::IBuff& buff, int level, bool isVip) const
{
    // A BattleBuff gets its services through the constructor, so the factory passes on the ones
    // injected into itself.
    return New<BattleBuff>(buff, level, isVip, m_unitClassIndicators.TheRef(), m_battleController.TheRef(),
        m_buffDispatcher.TheRef(), m_logger.TheRef());
}

BattleBuff::BattleBuff(Ref<UnitsDB::IBuff> buff, int level, bool isVip, Ref<IUnitClassIndicators> unitClassIndicators,
    Ref<IBattleController> battleController, Ref<IBuffDispatcher> buffDispatcher, Ref<ILogger> logger)
    : m_buff(buff),
      m_level(level),
      m_isPremium(isVip),
      m_settings(buff->GetSpecificSettings(level, isVip)),
      m_unitClassIndicators(unitClassIndicators),
      m_battleController(battleController),
      m_buffDispatcher(buffDispatcher),
      m_logger(logger)
{
}

std::string BattleBuff::Description() const { return m_buff->Name(); }
std::string BattleBuff::NameIcon() const { return m_buff->Icon(); }
float BattleBuff::Time() const { return Settings()[Setting::Duration]->Max(); }
bool BattleBuff::Notification() const { return m_buff->ShowNotification(); }
bool BattleBuff::IsNegative() const { return m_buff->IsNegative(); }
Ref<IUnitIndicator> BattleBuff::Indicator() const { return m_currentController.As<IUnitIndicator>(); }
Setting BattleBuff::Type() const { return m_buff->Type(); }
int BattleBuff::ID() const { return m_buff->Id(); }
bool BattleBuff::IsIndividProduct() const { return m_buff->IsIndividualProductionsOnly(); }
// The vehicle is the controller seen through another interface, so there is none until Begin has
// set the controller.
Ref<IUnitBehaviour> BattleBuff::Unit() const { return m_currentController.As<IUnitBehaviour>(); }

Ref<IUnitBehaviour> BattleBuff::PerformerUnit()
{
    // Looked up on first use and then kept. A failed lookup is not kept, so the next call searches
    // again.
    if (!m_performerUnit)
        m_performerUnit = m_battleController->GetUnitByPlayerID(m_performerID);
    return m_performerUnit;
}

// Beginning and end

void BattleBuff::Begin(IBuffController& controller, bool fake)
{
    m_isFake = fake;
    m_currentController = controller;
    // This comes before the fake check, so a fake buff displaces others too. End passes the same
    // list to UnblockBuffs, which keeps blocking and unblocking in pairs.
    RemoveAndBlockBuffs(controller, m_buff->DestroyBuffs(), *m_buffDispatcher);
    PlayEffect(true);
    // A fake buff ends its beginning here: it has its effect, but no routine is started for it.
    if (fake)
        return;
    if (m_logger->IsLogEnabled())
        m_logger->Log("Begin buff: {0}, performer: {1}, duration: {2}, fake: {3}", Description(), m_performerID,
            Settings()[Setting::Duration]->ToString(), fake);
    m_actionRoutine = m_buffDispatcher->StartBuff(*this);
}

void BattleBuff::End()
{
    m_logger->Log("End buff: {0}, foShells: {1}", Description(), m_buff->IsForShells());
    // A buff that never began has blocked nothing and shows no effect, so there is nothing to
    // undo.
    if (!m_currentController)
        return;
    // Only Timer buffs give back their change at the end. What a buff with another impact type has
    // done to the vehicle remains.
    if (m_buff->ImpactType() == ImpactType::Timer)
        Revoke();
    UnblockBuffs(*m_currentController, m_buff->DestroyBuffs());
    PlayEffect(false);
}

/// The vehicle's BuffEffects know what each buff looks and sounds like.
void BattleBuff::PlayEffect(bool play) const
{
    constexpr bool setParent = true;
    // The buff's own id travels with the message, since EffectTarget::None does not tell which
    // effect is meant.
    if (Unit())
        Unit()->SendMessageToFX(Message::EffectRequest, {EffectTarget::None, play, setParent, ID()});
}

void BattleBuff::Refresh(const KV::Settings& parameters)
{
    // Only settings that the buff already has are updated; other names are ignored. Changes
    // already made to the vehicle are not recalculated here.
    for (Setting name : parameters.Names())
        if (Ref<Clamper> own = m_settings->TryGetValue(name))
            own->Set(*parameters[name]);
}

// Changes to the vehicle

void BattleBuff::Revoke()
{
    if (m_currentController)
        Apply(true);
}

void BattleBuff::Apply(bool revoke)
{
    m_logger->Log("Apply buff: {0}, foShells: {1}, isRevoke: {2}", Description(), m_buff->IsForShells(), revoke);
    // End can reach this through Revoke for a fake buff as well. It has applied nothing, so
    // nothing may be subtracted.
    if (m_isFake)
        return;
    if (!Unit())
        return m_logger->Error("Buff {0}({1}), changingVehicle == null", Description(), ID());
    // Buffs for shells leave the vehicle's own parameters untouched, both when applied and when
    // revoked.
    if (m_buff->IsForShells())
        return ApplyToShells(revoke);

    for (Setting name : m_settings->Names())
        if (Ref<Clamper> value = m_settings->TryGetValue(name); value && name != Setting::None)
        {
            LogParameter(name, "before");
            ApplyParameter(name, *value, revoke);
            LogParameter(name, "after");
        }
}

void BattleBuff::LogParameter(Setting name, const char* moment) const
{
    if (m_logger->IsVerboseEnabled())
        m_logger->Verbose("Buff {0}({1}), Apply {2}. {3} {4}", Description(), ID(), name, moment,
            Unit()->Settings()[name]->ToString());
}

void BattleBuff::ApplyParameter(Setting name, const Clamper& value, bool revoke)
{
    Ref<IUnitBehaviour> unit = Unit();
    KV::Settings& parameters = unit->Settings();
    // A buff with AddParameters may bring a setting that the vehicle lacks. It starts from a
    // default Clamper, so that there is something to add to.
    if (m_buff->AddParameters() && !parameters.Contains(name))
        parameters.Add(name, Clamper());
    // Health is kept in the settings of the HP system, not in the vehicle's general parameters, so
    // the cases below work on this Clamper.
    Ref<Clamper> hitPoints = unit->HPSystem()->Settings()[Setting::HP];

    switch (name)
    {
    case Setting::HP:
        // A current value of 0.2 with a maximum of 0 heals a vehicle of 1500 full hit points by
        // 300. A value with a maximum of its own changes the range of the hit points instead, in
        // Calculate.
        if (value.Max() == 0 && value.Current() > 0)   // a share of the full health
            return Heal(Cut(value.Current() * hitPoints->Max()));
        return Calculate(name, *hitPoints, value, revoke);
    case Setting::BurningDamage:
    case Setting::DamageBarrel:
        // The sign of the value does not matter. By percents, a maximum of 0.1 on 1000 full hit
        // points gives 100 damage; otherwise the maximum is the damage itself.
        return DealDamage(Cut(std::abs(ChangeOf(Setting::HP, *hitPoints, value).Max())));
    case Setting::Detectability:
        // This value is set, not added: a second buff replaces the first, and revoking leaves 0
        // rather than an earlier value.
        parameters[name]->SetCurrent(revoke ? 0 : value.Current());
        return m_unitClassIndicators->UnitUndetected(unit, revoke ? 0 : value.Whole());
    default:
        return Calculate(name, *parameters[name], value, revoke);
    }
}

Clamper BattleBuff::ChangeOf(Setting name, const Clamper& original, const Clamper& value) const
{
    // Works on a copy, so the buff's own settings stay as they are. By percents, a value of 0.2 on
    // a parameter of 50 gives a change of 10; otherwise the change is the value.
    Clamper change = value;
    if (m_buff->IsAplliedByPercents() && !IsProbability(name))
        change.Multiply(original);
    return change;
}

/// Revoking subtracts the change that was made, whatever has happened to the parameter since.
void BattleBuff::Calculate(Setting name, Clamper& parameter, const Clamper& value, bool revoke)
{
    m_logger->Log(
        "Calculate buff {0} param: {1}, isRevoke: {2}, getDamageDelta: {3}", Description(), name, revoke, false);
    Clamper change = ChangeOf(name, parameter, value);
    m_cachedVehicleParams.Add(name, New<Clamper>(change));
    if (!revoke)
        return parameter.Summ(change);
    parameter.Subtract(*m_cachedVehicleParams.At(name));
    m_cachedVehicleParams.Remove(name);
}

void BattleBuff::DealDamage(int fullDamage)
{
    Ref<IUnitBehaviour> unit = Unit();
    // Limited by what Armor() returns: 300 damage against 120 becomes 120, and both calls below
    // use this limited number.
    int damage = std::min(fullDamage, unit->HPSystem()->Armor());
    // The performer is credited if it can be found. Without one, as with the id -1, the vehicle
    // still takes the damage.
    if (Ref<IUnitBehaviour> performer = PerformerUnit())
        performer->GiveDamage(*unit, float(damage), noConsumable, {Type()});
    unit->ChangeHitPoints(m_performerID, damage, unit->Position(), ShellType::Buff, false);
}

void BattleBuff::Heal(int delta)
{
    Ref<IUnitBehaviour> unit = Unit();
    Ref<Clamper> hitPoints = unit->HPSystem()->Settings()[Setting::HP];
    // At full health nothing changes, and no event is sent either.
    if (hitPoints->Peaked())
        return;
    m_logger->Log("Heal: {0}, total: {1}", delta, hitPoints->ToString());
    // ChangeHitPoints counts damage as positive, so healing passes a negative number.
    unit->HPSystem()->ChangeHitPoints(-delta, m_performerID, false);
    Dispatcher::Send(EventId::TankTakesDamage,
        EventInfo_U({unit->OwnerID(), delta, m_performerID, int(ShellType::Buff), Vec3(), false}),
        EventTargetType::Local);
    // Sent after the change, so that the other clients receive the new state of the hit points
    // along with the difference.
    Dispatcher::Send(EventId::UnitHealthChanged,
        EventInfo_U({unit->OwnerID(), m_performerID, -delta, hitPoints->Vector3(), false}), EventTargetType::ToOthers);
}

// Changes to the vehicle's shells

void BattleBuff::ApplyToShells(bool revoke)
{
    m_logger->Log("Apply to shells: {0}, isRevoke: {1}", Description(), revoke);
    Consumables& installed = Unit()->InstalledBattleConsumables();
    // Each installed shell is changed separately, with its own parameters.
    for (const auto& shell : installed.GetListBySlotType<IConsumableBattle>(ConsumableSlotType::Ammunition))
        for (Setting name : m_settings->Names())
        {
            // As with the vehicle, only a buff with AddParameters may give a shell a new setting.
            // Otherwise a setting that the shell lacks is skipped below.
            if (m_buff->AddParameters() && !shell->Settings().Contains(name))
                shell->Settings().Add(name, Clamper());
            Ref<Clamper> parameter = shell->Settings().TryGetValue(name);
            if (!parameter)
                continue;
            const Clamper& value = *Settings()[name];
            m_logger->Log(
                "Apply to shells {0}: {1}, {2} / {3}", shell->Name(), name, parameter->ToString(), value.ToString());
            CalculateForWeapon(name, *parameter, value, shell->ID(), revoke);
            m_logger->Log("Applied value: {0}", parameter->ToString());
        }
}

/// Percents refer to the value before the buff, so that applying and revoking give the same change.
void BattleBuff::CalculateForWeapon(Setting name, Clamper& parameter, const Clamper& value, int shellID, bool revoke)
{
    // Without percents this copy is the change itself: a value of 5 raises a parameter by 5, and
    // revoking lowers it by 5.
    Clamper change = value;
    if (m_buff->IsAplliedByPercents())
    {
        m_cachedShellsParams[shellID].Add(name, New<Clamper>(parameter));
        change = *m_cachedShellsParams[shellID].At(name) * value;
    }
    if (revoke)
        parameter.Subtract(change);
    else
        parameter.Summ(change);
}
}
