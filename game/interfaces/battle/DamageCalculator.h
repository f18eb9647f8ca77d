#pragma once

namespace KV
{
class IUnitBehaviour;

class DamageCalculator
{
public:
    /// Returns the damage that a hit or a ram does after the victim's absorption, at most its hit points.
    static int CalculateDamageWithDamageAbsorption(int fullDamage, IUnitBehaviour& victim);
};
}
