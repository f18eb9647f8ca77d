/*
 * Works out how much of a hit reaches the victim: a default absorption that applies each time,
 * then a second one that may depend on chance. The result is limited to the hit points left.
 */
#include "game/interfaces/battle/DamageCalculator.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
namespace
{
/// Without a probability the absorption always acts.
bool DoesAbsorb(const Settings& parameters)
{
    Ref<Clamper> probability = parameters.TryGetValue(Setting::DamageAbsorptionProbability);
    // A probability of 0 or less never absorbs, whatever the random number is.
    return !probability || (probability->Current() > 0 && Random::Global().Range(0.f, 1.f) < probability->Current());
}
}

int DamageCalculator::CalculateDamageWithDamageAbsorption(int fullDamage, IUnitBehaviour& victim)
{
    int armor = victim.HPSystem()->Armor();
    if (armor < 1)
    {
        Log::Error("Попытка нанести урон технике " + victim.Name() + " с нулевым здоровьем");
        return 0;
    }
    const Settings& parameters = victim.Settings();
    auto reduced = [&](int damage, Setting share) {
        return damage - Cut(parameters[share]->Current() * float(damage));
    };

    // The second share acts on what the first left. With 200 damage and shares of 0.25 and 0.5,
    // 150 and then 75 remain; a victim with 60 hit points takes 60.
    int damage = reduced(fullDamage, Setting::DefaultDamageAbsorption);
    if (DoesAbsorb(parameters))
        damage = reduced(damage, Setting::DamageAbsorption);
    return Limit(damage, 0, armor);
}
}
