#pragma once

#include "game/interfaces/vehicles/IUnitBehaviour.h"

namespace KV
{
/// A vehicle as its weapon sees it.
class IWeaponCarrier : public virtual IUnitBehaviour
{
public:
    virtual float GetROF(ShellType shellType) const = 0;   // shots a minute
    virtual float GetHeating(ShellType shellType) const = 0;   // heat of one shot; the weapon holds 1
    virtual float GetDamage() const = 0;   // a random roll
};
}
