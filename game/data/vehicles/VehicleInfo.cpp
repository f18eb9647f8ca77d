/*
 * Converts a vehicle's catalogue entry between JSON and VehicleInfo's fields. One table ties each
 * module type to its JSON key and its list member, and loading, writing and lookup by type all
 * walk it, so a further upgrade list needs just one new row there. Loading replaces the upgrade
 * lists, and the overload for a mutable dictionary also writes them back into it.
 */
#include "game/interfaces/data/VehicleInfo.h"

#include "engine/base/maths/Math.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV
{
namespace
{
using UpgradeList = std::vector<VehicleInfo::ModuleUpgrade>;

struct UpgradeField
{
    ModuleType type;
    const char* key;
    // A pointer to member, so one constexpr row serves every VehicleInfo: `this->*field.list`
    // picks that list in the object at hand.
    UpgradeList VehicleInfo::*list;
};
constexpr UpgradeField upgradeFields[] = {
    {ModuleType::Cannon, "cannonUpgrades", &VehicleInfo::cannonUpgrades},
    {ModuleType::Reloader, "reloaderUpgrades", &VehicleInfo::reloaderUpgrades},
    {ModuleType::Armor, "armorUpgrades", &VehicleInfo::armorUpgrades},
    {ModuleType::Engine, "engineUpgrades", &VehicleInfo::engineUpgrades},
    {ModuleType::Tracks, "tracksUpgrades", &VehicleInfo::tracksUpgrades},
};

Json WriteUpgrades(const UpgradeList& upgrades)
{
    Json levels = Json::List();
    for (const VehicleInfo::ModuleUpgrade& level : upgrades)
        levels.Add(level.ToDictionary());
    return levels;
}
}

VehicleInfo::ModuleUpgrade VehicleInfo::ModuleUpgrade::FromDictionary(const Json& dictionary)
{
    if (!dictionary.IsObject())
        throw std::invalid_argument("a module upgrade is not an object: " + dictionary.Write());
    return {ExtractOrDefault(dictionary, "primaryGain", 0.f), ExtractOrDefault(dictionary, "secondaryGain", 0.f)};
}

Json VehicleInfo::ModuleUpgrade::ToDictionary() const
{
    return Json::Object({{"primaryGain", primaryGain}, {"secondaryGain", secondaryGain}});
}

void VehicleInfo::LoadFromDictionary(Json& dictionary)
{
    // The cast selects the const overload, which does the reading; without it this function would
    // call itself without end. The lists are then written back in full form, so a level given only
    // as {"primaryGain": 5} also gets its secondaryGain of 0 in the caller's dictionary.
    LoadFromDictionary(std::as_const(dictionary));
    for (const UpgradeField& field : upgradeFields)
        dictionary.Set(field.key, WriteUpgrades(this->*field.list));
}

void VehicleInfo::LoadFromDictionary(const Json& dictionary)
{
    // Flags come as numbers: 1 is true, while 0, a negative number or a missing key is false.
    auto isSet = [&](const char* key) { return ExtractOrDefault(dictionary, key, 0) > 0; };
    id = ExtractOrDefault(dictionary, "id", 0);
    position = ExtractOrDefault(dictionary, "position", 0);
    vehicleName = ExtractOrDefault(dictionary, "tankName", "");
    isHidden = isSet("hidden");
    isVip = isSet("vip");
    isComingSoon = isSet("comingSoon");
    isIgnoringCritHits = isSet("ignoringCritHits");
    vehicleGroup = ExtractOrDefault(dictionary, "tankGroup", 0);
    availabilityLevel = ExtractOrDefault(dictionary, "availabilityLevel", 0);
    price = dictionary["price"].IsObject() ? Price::From(dictionary["price"]) : std::nullopt;
    baseArmor = float(ExtractOrDefault(dictionary, "baseArmor", 0));
    baseDamage = float(ExtractOrDefault(dictionary, "baseDamage", 0));
    baseRocketDamage = float(ExtractOrDefault(dictionary, "baseRocketDamage", 0));
    baseSpeed = ExtractOrDefault(dictionary, "baseSpeed", 0.f);
    baseROF = ExtractOrDefault(dictionary, "baseROF", 0.f);
    baseIRCMROF = ExtractOrDefault(dictionary, "baseIrcmRof", 0.f);
    // Each list is emptied first, so loading the same object twice does not double its levels. A
    // level that is not an object throws from here, after the fields above have been assigned.
    for (const UpgradeField& field : upgradeFields)
    {
        (this->*field.list).clear();
        for (const Json& level : dictionary[field.key].Items())
            (this->*field.list).push_back(ModuleUpgrade::FromDictionary(level));
    }
}

Json VehicleInfo::ToDictionary() const
{
    Json dictionary = Json::Object({{"id", id}, {"position", position}, {"ignoringCritHits", int(isIgnoringCritHits)},
        {"tankName", vehicleName}, {"tankGroup", vehicleGroup}, {"availabilityLevel", availabilityLevel},
        {"price", price ? price->ToDictionary() : Json()}, {"baseArmor", Cut(baseArmor)},
        {"baseDamage", Cut(baseDamage)}, {"baserocketDamage", Cut(baseRocketDamage)}, {"baseSpeed", baseSpeed},
        {"baseROF", baseROF}, {"baseIrcmRof", baseIRCMROF}});
    for (const UpgradeField& field : upgradeFields)
        dictionary.Set(field.key, WriteUpgrades(this->*field.list));
    return dictionary;
}

const UpgradeList& VehicleInfo::Upgrades(ModuleType type) const
{
    // The result is a reference, so a type without a row, such as ModuleType::None, needs an empty
    // list that outlives the call.
    static const UpgradeList none;
    for (const UpgradeField& field : upgradeFields)
        if (field.type == type)
            return this->*field.list;
    return none;
}
}
