/*
 * Holds the module tables common to all vehicles, and the gains and prices of one module on one
 * vehicle. UnitModulesInfo reads times and speed-up prices by level and builds a UnitModuleInfo
 * for each module table in the JSON. The price getters return new objects, so callers can't alter
 * the tables through them.
 */
#include "engine/base/Format.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/VehicleParameter.h"
#include "game/data/catalogue/ReadList.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV::UnitsDB
{
UnitModuleInfo::UnitModuleInfo(const Json& entry)
    : m_type(ExtractOrDefault(entry, "type", ModuleType::None)),
      m_primary(ExtractOrDefault(entry, "primaryParameter", VehicleParameter::None)),
      m_secondary(ExtractOrDefault(entry, "secondaryParameter", VehicleParameter::None)),
      m_priceRatio(ExtractOrDefault(entry, "priceRatio", Decimal(1))),
      m_prices(ReadNumbers<int64_t>(entry["prices"]))
{
}

// A listed price of 2000 with a ratio of 1.5 gives 3000 silver. An index outside the list throws.
Ref<CurrencyValue> UnitModuleInfo::GetPrice(int index) const
{
    return New<CurrencyValue>(CurrencyType::Silver, Decimal(m_prices.at(index)) * m_priceRatio);
}

UnitModulesInfo::UnitModulesInfo(const Json& entry) : m_inventionTime(ReadNumbers<float>(entry["inventionTime"]))
{
    for (const Decimal& price : ReadNumbers<Decimal>(entry["speedupPrices"]))
        m_speedupPrices.push_back(New<CurrencyValue>(CurrencyType::Gold, price));
    for (const auto& [key, module] : entry.Members())
    {
        // Accepts "cannonInfo" but passes over "inventionTime". The module's type comes from the
        // entry itself, not from this key.
        if (!key.ends_with("Info"))
            continue;
        Ref<UnitModuleInfo> info = New<UnitModuleInfo>(module);
        // Tables without a type collide here as well, because they all count as None.
        if (!m_modules.Add(info->Type(), info))
            throw std::invalid_argument(Format("two module tables are for the {0}", info->Type()));
        m_modulesTypes.push_back(info->Type());
    }
}

UnitModuleInfo& UnitModulesInfo::GetModule(ModuleType type) const { return *m_modules.At(type); }

Ref<CurrencyValue> UnitModulesInfo::GetSpeedupPrice(int index) const { return m_speedupPrices.at(index)->Clone(); }

float UnitModulesInfo::GetInventionTime(int index) const { return m_inventionTime.at(index); }

// A module is listed once, even if both its parameters match.
std::vector<Ref<UnitModuleInfo>> UnitModulesInfo::GetModulesWithParameter(VehicleParameter parameter) const
{
    std::vector<Ref<UnitModuleInfo>> found;
    for (const auto& [type, module] : m_modules)
        if (module->Primary() == parameter || module->Secondary() == parameter)
            found.push_back(module);
    return found;
}

// The three lists grow together, so one index means the same level in each. A null entry adds
// zeros and keeps the later levels in place.
UnitUpgrades::UnitUpgrades(const Json& list)
{
    for (const Json& entry : list.Items())
    {
        const Json& level = ObjectOrNull(entry, "module levels");
        m_primary.push_back(ExtractOrDefault(level, "primaryGain", 0.f));
        m_secondary.push_back(ExtractOrDefault(level, "secondaryGain", 0.f));
        m_price.push_back(ExtractOrDefault(level, "price", Decimal()).ToLong());
    }
}

Ref<CurrencyValue> UnitUpgrades::GetPrice(int index) const
{
    return New<CurrencyValue>(CurrencyType::Silver, m_price.at(index));
}
}
