#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
class Settings;

/// The hit points of a vehicle, here also called armor. It sends HPChanged and Death.
class IHPSystem : public virtual ISender
{
public:
    virtual int Armor() const = 0;
    virtual int MaxArmor() const = 0;
    virtual KV::Settings& Settings() const = 0;
    virtual void Death(int attackerId) = 0;
    /// With an attacker below 0 the system sets the value itself: no message, and the maximum may grow.
    virtual void SetArmor(int armor, int attacker, int delta, bool hit) = 0;
    virtual void ChangeHitPoints(int damage, int attacker, bool crit) = 0;   // negative damage heals
};
}
