/*
 * Works out a vehicle's parameters in layers and turns them into lines for the windows. The unit's
 * own settings come first, then module gains, then the deltas of installed consumables, and the
 * result is cached until m_isCalculated is cleared. Shell damage is derived on demand from the
 * cached or the base damage, because it depends on the shell.
 */
#include "game/data/vehicles/VehicleHangar.h"

#include "game/core/log/ILogger.h"
#include "game/core/values/GlobalMaxSettings.h"
#include "game/data/catalogue/UIParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/SlotKinds.h"

using namespace engine;

namespace KV
{
void VehicleHangar::Calculate() const
{
    // Without a unit nothing is marked as calculated, so the next call tries again.
    if (m_isCalculated || !m_unit)
        return;
    m_isCalculated = true;   // set first, because the consumables read Settings() during the calculation
    *m_settings = m_unit->Settings();
    // The order matters: the copy taken after the modules and before the consumables is what
    // UnconsumabledSettings() returns.
    m_modules.Apply(*m_settings);
    *m_unconsumabledSettings = *m_settings;
    *m_settings += *ConsumableDeltas();
}

Ref<Settings> VehicleHangar::ConsumableDeltas() const
{
    // Deltas are summed apart from m_settings, so a consumable that reads Settings() meanwhile
    // sees the vehicle with modules only, whatever the order of the items.
    Ref<KV::Settings> deltas = New<KV::Settings>();
    for (const auto& [id, item] : m_installedConsumables.Dict())
        if (ChangesVehicle(item->SlotType()))
            *deltas += *item->GetDeltas(*this);
    return deltas;
}

Settings& VehicleHangar::Settings() const
{
    Calculate();
    // This is the cache itself, so a change made through the reference, as when a module levels
    // up, stays in it.
    return *m_settings;
}

Settings& VehicleHangar::UnconsumabledSettings() const
{
    Calculate();
    return *m_unconsumabledSettings;
}

// Returns a copy without modules or consumables, which callers may change freely; a unit must be
// set.
Ref<Settings> VehicleHangar::BaseSettings() const { return m_unit->Settings().Clone(); }

float VehicleHangar::GetMaxParameter(Setting parameter) const
{
    return m_globalMaxSettings->GetMaxParameter(parameter);
}

std::vector<Ref<IConsumableEntity>> VehicleHangar::Shells() const
{
    return m_mainData->GetConsumablesByUnit(m_unit, ConsumableSlotType::Ammunition);
}

Ref<Clamper> VehicleHangar::GetDamageByShell(Ref<IConsumable> shell, bool current, bool inBattle) const
{
    std::vector<Ref<IConsumableEntity>> shells = Shells();
    // Copied by value, because the base settings are a temporary clone that is gone after this
    // statement.
    Clamper damage = *(current ? Settings()[Setting::Damage] : BaseSettings()->Get(Setting::Damage, true, false));
    auto with = [&](const IConsumable& item) {
        // The shell's damage is a share of the vehicle's: 100 with a share of 0.2 gives 120.
        return New<Clamper>(damage + damage * *item.Settings()[Setting::Damage]);
    };
    if (!shell)
    {
        m_logger->Error(this, "GetDamageByShell() Consumable == null");
        return shells.empty() ? New<Clamper>(damage) : with(*shells.front());
    }
    // Shells are matched by ID, since the caller may hold another object for the same shell. A
    // shell this unit does not list adds nothing. In battle the share comes from the object passed
    // in, otherwise from the listed one.
    auto known = std::ranges::find_if(shells, [&](const auto& one) { return one->ID() == shell->ID(); });
    if (known == shells.end())
        return New<Clamper>(damage);
    Ref<Clamper> result = inBattle ? with(*shell) : with(**known);
    if (m_logger->IsLogEnabled())
        m_logger->Log("GetDamageByShell result {0}, inBattle: {1}, shellParam: {2}", result->ToString(), inBattle,
            (inBattle ? *shell : static_cast<const IConsumable&>(**known)).Settings()[Setting::Damage]->ToString());
    return result;
}

std::vector<Ref<IUIParameter>> VehicleHangar::UIParameters(bool baseParameters, bool appliedDeltas) const
{
    const KV::Settings& current = Settings();
    Ref<KV::Settings> base = BaseSettings();
    const std::vector<Setting>& displayed = m_mainData->DisplayingParameters();
    std::vector<Ref<IUIParameter>> lines;
    for (Setting name : current.Names())
    {
        if (name == Setting::DefaultDamageAbsorption || std::ranges::find(displayed, name) == displayed.end())
            continue;
        // Damage takes its own path because it includes the first shell; a vehicle without shells
        // gets no Damage line.
        if (name == Setting::Damage)
        {
            std::ranges::copy(GetDamageForUI(baseParameters, appliedDeltas), std::back_inserter(lines));
            continue;
        }
        Clamper delta = appliedDeltas ? *current[name] - *(*base)[name] : Clamper();
        Clamper value(0, (baseParameters ? *base : current)[name]->Max(), GetMaxParameter(name));
        lines.push_back(New<UIParameter>(value, delta.Max(), 1 - delta.Percent(), 0, name));
    }
    return lines;
}

std::vector<Ref<IUIParameter>> VehicleHangar::GetDamageForUI(bool baseParameters, bool appliedDeltas) const
{
    std::vector<Ref<IConsumableEntity>> shells = Shells();
    if (shells.empty())
        return {};
    float damage = GetDamageByShell(shells.front(), !baseParameters, false)->Max();
    // Base damage 100, current 130 and a shell share of 0.1 give a value of 110 and a delta of 33.
    // When current values are shown, both calls return the same figure and the delta is 0.
    float delta = appliedDeltas ? GetDamageByShell(shells.front(), true, false)->Max() - damage : 0;
    return {New<UIParameter>(Clamper(0, damage, GetMaxParameter(Setting::Damage)), delta, 0, 0, Setting::Damage)};
}
}
