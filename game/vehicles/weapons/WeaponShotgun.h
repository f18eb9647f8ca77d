#pragma once

#include "game/vehicles/weapons/Weapon.h"

namespace KV
{
/// Fires a horizontal fan of shells from one point.
class WeaponShotgun final : public Weapon
{
public:
    using Weapon::Weapon;

    void Shoot(Trigger trigger) override;
};
}
