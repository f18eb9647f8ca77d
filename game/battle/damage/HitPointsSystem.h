/*
 * Declares the component through which battle code reads and changes a vehicle's hit points.
 */
#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/IHPSystem.h"

namespace KV
{
class Clamper;
class SettingsContainer;

/// Keeps a vehicle's hit points in the HP parameter of its object's SettingsContainer.
class HitPointsSystem final : public NodeSenderBase, public virtual IHPSystem
{
public:
    int Armor() const override;
    int MaxArmor() const override;
    // Drops the sign of the given value.
    void SetMaxArmor(int armor);
    KV::Settings& Settings() const override;
    void Death(int attackerId) override;
    // A delta of 0 has the method work out the change itself.
    void SetArmor(int armor, int attacker, int delta, bool hit) override;
    void ChangeHitPoints(int damage, int attacker, bool crit) override;

private:
    engine::Ref<Clamper> HitPoints() const;

    // Mutable because the const Settings() fills it on first use.
    mutable engine::Ref<SettingsContainer> m_settingsContainer;
};
}
