/*
 * Builds one vehicle of the catalogue from JSON, works out its damage range and links it to the
 * vehicles that it opens. The module tables must exist first, since they decide which upgrade
 * lists an entry needs. PopulateUnlockUnits comes later, when the units it refers to have been
 * built.
 */
#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "game/core/values/Settings.h"
#include "game/core/values/VehicleParameter.h"
#include "game/data/catalogue/ReadList.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV::UnitsDB
{
namespace
{
constexpr int highestGroup = 100;   // ten times as many as there are. Each search for a battle weighs them all
}

// The empty unit that ApplyUnit gives to a vehicle missing in the catalogue. It has an empty set
// of settings, but no module tables or upgrades.
Unit::Unit() : m_settings(New<KV::Settings>()) {}

// Missing plain fields get defaults, and a vehicle without the "hidden" flag counts as hidden. The
// group is only capped from above: 250 becomes 100, while a missing one stays -1.
Unit::Unit(const Json& entry, Ref<UnitModulesInfo> modulesInfo)
    : m_id(ExtractOrDefault(entry, "id", -1)),
      m_name(ExtractOrDefault(entry, "tankName", "no_name")),
      m_treeVerticalPosition(ExtractOrDefault(entry, "treePos", 0.f)),
      m_group(std::min(ExtractOrDefault(entry, "tankGroup", -1), highestGroup)),
      m_bloc(TankOwner(ExtractOrDefault(entry, "blockId", 0))),
      m_level(ExtractOrDefault(entry, "level", -1)),
      m_status(KV::Status(ExtractOrDefault(entry, "status", 0))),
      m_isHidden(ExtractOrDefault(entry, "hidden", true)),
      m_isPremium(ExtractOrDefault(entry, "premium", false)),
      m_ignoreCritHits(ExtractOrDefault(entry, "ignoringCritHits", false)),
      m_isComingSoon(ExtractOrDefault(entry, "comingSoon", false)),
      m_maxSilverShells(ExtractOrDefault(entry, "maxSilverShells", 0)),
      m_maxGoldShells(ExtractOrDefault(entry, "maxGoldShells", 0)),
      m_buyPrice(New<CurrencyValue>(entry["price"])),
      m_sellPrice(New<CurrencyValue>(entry["sellPrice"])),
      m_researchPrice(New<CurrencyValue>(entry["researchPrice"])),
      m_settings(New<KV::Settings>()),
      m_modulesInfo(modulesInfo),
      m_awardParameters(AwardParameter::FromList(entry["multipliers"]))
{
    for (const Ref<SettingServer>& setting : ReadSettings(entry["settings"]))
        m_settings->Add(setting->Setting(), setting->Value());
    for (ModuleType type : modulesInfo->ModulesTypes())
    {
        // The Cannon type, for example, is read from "cannonUpgrades".
        std::string key = Lower(NameOf(type)) + "Upgrades";
        const Json& upgrades = entry[key];
        // An empty list is accepted; a missing one is an error.
        if (!upgrades.IsList())
            throw std::invalid_argument(Format("vehicle {0} has no list \"{1}\"", m_id, key));
        m_upgrades.Set(type, New<UnitUpgrades>(upgrades));
    }
}

UnitUpgrades& Unit::GetUpgrades(ModuleType type) const { return *m_upgrades.At(type); }

float Unit::GetMinLevelDamage() const { return (*m_settings)[Setting::Damage]->Min(); }

// Gains count from the base value and not from the level before, so only the last one is added: a
// base of 100 with gains of 5, 12 and 20 gives 120.
float Unit::GetMaxLevelDamage() const
{
    float damage = GetMinLevelDamage();
    for (const Ref<UnitModuleInfo>& module : m_modulesInfo->GetModulesWithParameter(VehicleParameter::Damage))
    {
        const UnitUpgrades& upgrades = GetUpgrades(module->Type());
        int last = upgrades.Length() - 1;
        damage +=
            module->Primary() == VehicleParameter::Damage ? upgrades.GetPrimary(last) : upgrades.GetSecondary(last);
    }
    return damage;
}

// Appends references to the shared units in the order of the ids. An unknown id throws, with the
// units before it already added.
void Unit::PopulateUnlockUnits(const std::vector<int>& ids, const OrderedMap<int, Ref<Unit>>& units)
{
    for (int id : ids)
    {
        const Ref<Unit>* unit = units.Find(id);
        if (!unit)
            throw std::invalid_argument(Format("vehicle {0} opens the unknown vehicle {1}", m_id, id));
        m_unlocks.push_back(*unit);
    }
}
}
