/*
 * Changes the parameters of a vehicle and its shells for one buff and remembers the changes so
 * that they can be taken back. Begin ties the buff to its controller, Apply and Revoke move the
 * parameters, and End closes it. The two caches link applying to revoking, so both directions must
 * agree on what they hold. The screen sees the same object through IUIBuff.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"

namespace KV
{
class Clamper;
class IBattleController;
class IBuffController;
class IBuffDispatcher;
class ILogger;
class IUnitBehaviour;
class IUnitClassIndicators;
class Settings;

/// One buff or debuff on one vehicle.
class BattleBuff final : public engine::Object, public virtual IUIBuff
{
public:
    class Factory;

    BattleBuff(engine::Ref<UnitsDB::IBuff> buff, int level, bool isVip,
        engine::Ref<IUnitClassIndicators> unitClassIndicators, engine::Ref<IBattleController> battleController,
        engine::Ref<IBuffDispatcher> buffDispatcher, engine::Ref<ILogger> logger);

    // Dereferences the reference without a check, so the buff given to the constructor must not be
    // null.
    UnitsDB::IBuff& Buff() const override { return *m_buff; }
    std::string Description() const override;
    std::string NameIcon() const override;
    float Time() const override;
    bool Notification() const override;
    bool IsNegative() const override;
    engine::Ref<IUnitIndicator> Indicator() const override;
    Setting Type() const override;

    int ID() const;
    int Level() const { return m_level; }
    bool IsPremium() const { return m_isPremium; }
    bool IsIndividProduct() const;
    int PerformerID() const { return m_performerID; }   // a player id, -1 for none
    void SetPerformer(int playerId) { m_performerID = playerId; }
    engine::Ref<IUnitBehaviour> PerformerUnit();
    engine::Ref<IBuffController> CurrentController() const { return m_currentController; }
    engine::Ref<IUnitBehaviour> Unit() const;
    /// A fake buff shows its effect and changes nothing.
    bool IsFake() const { return m_isFake; }
    void SetFake(bool isFake) { m_isFake = isFake; }
    /// Its own copy of the entry's parameters.
    KV::Settings& Settings() const { return *m_settings; }
    // Handed out as a mutable reference, so that code outside can store or replace the running
    // routine. Its type is the one that IBuffDispatcher::StartBuff returns.
    engine::Run& ActionRoutine() { return m_actionRoutine; }

    void Begin(IBuffController& controller, bool fake);
    // One path serves both directions: false puts the changes on, true takes them back. The flag
    // is passed on to the parameter and shell steps.
    void Apply(bool revoke);
    void Revoke();
    void End();
    // Renews a running buff with new parameters, where a second BattleBuff of the same id would
    // stack the effect.
    void Refresh(const KV::Settings& parameters);
    void Heal(int delta);

private:
    void PlayEffect(bool play) const;
    void ApplyParameter(Setting name, const Clamper& value, bool revoke);
    void LogParameter(Setting name, const char* moment) const;
    // Works out the change as a new Clamper and leaves both arguments and the buff itself
    // untouched.
    Clamper ChangeOf(Setting name, const Clamper& original, const Clamper& value) const;
    void Calculate(Setting name, Clamper& parameter, const Clamper& value, bool revoke);
    void DealDamage(int fullDamage);
    void ApplyToShells(bool revoke);
    void CalculateForWeapon(Setting name, Clamper& parameter, const Clamper& value, int shellID, bool revoke);

    engine::Ref<UnitsDB::IBuff> m_buff;
    int m_level;
    bool m_isPremium;
    engine::Ref<KV::Settings> m_settings;
    engine::Ref<IBuffController> m_currentController;
    engine::Run m_actionRoutine;
    engine::OrderedMap<Setting, engine::Ref<Clamper>> m_cachedVehicleParams;   // what it changed, to take it back
    // The same record for shells, by shell id and then by setting, because one setting can change
    // by a different amount on each shell.
    engine::OrderedMap<int, engine::OrderedMap<Setting, engine::Ref<Clamper>>> m_cachedShellsParams;
    bool m_isFake = false;
    // SetPerformer writes only the id and doesn't touch this reference.
    engine::Ref<IUnitBehaviour> m_performerUnit;
    int m_performerID = -1;
    engine::Ref<IUnitClassIndicators> m_unitClassIndicators;
    engine::Ref<IBattleController> m_battleController;
    engine::Ref<IBuffDispatcher> m_buffDispatcher;
    engine::Ref<ILogger> m_logger;
};
}
