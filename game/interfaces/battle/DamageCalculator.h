#pragma once

namespace KV
{
class IUnitBehaviour;

class DamageCalculator
{
public:
    /// What a hit or a ram takes from the victim, after its absorption and at most its hit points.
    static int CalculateDamageWithDamageAbsorption(int fullDamage, IUnitBehaviour& victim);
};
}
