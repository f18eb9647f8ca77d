/*
 * Builds consumables and their prices from JSON entries. The constructor resolves the ids of buffs
 * and units through the database, so both must be loaded before any consumable. Errors are treated
 * in two ways: an entry without its unit or price list throws, while an unknown unit is only
 * logged and left out.
 */
#include "engine/base/Format.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/catalogue/ReadList.h"
#include "game/interfaces/battle/CritZoneType.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/ConsumableType.h"

using namespace engine;

namespace KV::UnitsDB
{
namespace
{
constexpr double secondsPerHour = 3600;

/// A missing price has the currency None and the amount 0.
Ref<CurrencyValue> ReadPrice(const Json& price)
{
    return New<CurrencyValue>(
        ExtractOrDefault(price, "currency", CurrencyType::None), ExtractOrDefault(price, "value", 0));
}

std::vector<Ref<IBuff>> FindBuffs(const Json& ids, const UnitsDB& db)
{
    std::vector<Ref<IBuff>> buffs;
    for (int id : ReadIds(ids))
        buffs.push_back(db.GetBuff(id));
    return buffs;
}

// An empty list passes; only a missing one, or a value of another kind, throws. The result refers
// into the entry, which therefore has to outlive it.
const Json& RequiredList(const Json& entry, const char* key)
{
    const Json& list = entry[key];
    if (!list.IsList())
        throw std::invalid_argument(Format("consumable {0} has no list \"{1}\"", entry["id"].Write(), key));
    return list;
}
}

// A multiplier that the entry lacks becomes 1, the neutral factor, and not 0.
ConsumablePriceInfo::ConsumablePriceInfo(const Json& entry)
    : m_name(ExtractOrDefault(entry, "name", "")),
      m_units(ReadIds(entry["units"])),
      m_price(ReadPrice(entry["price"])),
      m_sellPrice(ReadPrice(entry["sellPrice"])),
      m_useDamageCalculatedPrice(ExtractOrDefault(entry, "useDamageCalculatedPrice", false)),
      m_minDamageMultiplier(ExtractOrDefault(entry, "minDamageMultiplier", 1.f)),
      m_maxDamageMultiplier(ExtractOrDefault(entry, "maxDamageMultiplier", 1.f)),
      m_sellMultiplier(ExtractOrDefault(entry, "sellMultiplier", 1.f))
{
}

// The lifetime is given in hours and kept in seconds, so 0.5 becomes 1800. Type numbers are cast
// to their enums without a check that such a value exists.
Consumable::Consumable(const Json& entry, const UnitsDB& db, ILogger& logger)
    : ImprovableAbstract(entry),
      m_id(ExtractOrDefault(entry, "id", 0)),
      m_name(ExtractOrDefault(entry, "name", "")),
      m_description(ExtractOrDefault(entry, "description", "")),
      m_type(ConsumableType(ExtractOrDefault(entry, "type", 0))),
      m_impactType(KV::ImpactType(ExtractOrDefault(entry, "impactType", 0))),
      m_slotType(ConsumableSlotType(ExtractOrDefault(entry, "slotType", 0))),
      m_isHidden(ExtractOrDefault(entry, "isHidden", false)),
      m_isVip(ExtractOrDefault(entry, "isVip", false)),
      m_isClansOnly(ExtractOrDefault(entry, "isClansOnly", false)),
      m_calcFromBaseSettings(ExtractOrDefault(entry, "calcFromBaseSettings", false)),
      m_isComingSoon(ExtractOrDefault(entry, "isComingSoon", false)),
      m_lifetime(Cut(ExtractOrDefault(entry, "lifetime", 0.0) * secondsPerHour)),
      m_buffs(FindBuffs(entry["buffs"], db)),
      m_blockBuffs(FindBuffs(entry["blockingBuffs"], db)),
      m_destroyBuffs(FindBuffs(entry["destroyBuffs"], db))
{
    // With the units 2 and 7, where the database lacks 7, the consumable is kept with unit 2
    // alone.
    for (int id : ReadIds(RequiredList(entry, "units")))
    {
        if (db.HasUnit(id))
            m_units.push_back(db.GetUnit(id));
        else
            logger.Error("UnitsDB: Can't find unit with ID {0} when load consumable {1} {2}", id, m_id, m_name);
    }
    for (int zone : ReadIds(entry["critZonesTypes"]))
        m_critZonesTypes.push_back(CritZoneType(zone));
    for (const Json& price : RequiredList(entry, "prices").Items())
    {
        // One price that is not an object makes the whole constructor throw, so no consumable
        // exists with only some of its prices.
        if (!price.IsObject())
            throw std::invalid_argument(Format("a price of consumable {0} is {1}", m_id, price.Write()));
        m_prices.emplace_back(price);
    }
}
}
