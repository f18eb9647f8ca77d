/*
 * Builds the catalogue of buffs, units and consumables from the parsed summary data and looks up
 * buffs by id. The constructor does all the loading in a fixed order: units receive the module
 * table, and consumables receive the catalogue itself. Buffs and units are linked to each other
 * only after all of their kind have been added. A missing section or a repeated id ends in Fail,
 * which logs and throws, so the constructor never finishes with a partly read catalogue.
 */
#include "game/interfaces/data/UnitsDB.h"

#include "engine/base/Format.h"
#include "game/core/log/ILogger.h"
#include "game/data/catalogue/ReadList.h"

using namespace engine;

namespace KV::UnitsDB
{
namespace
{
[[noreturn]] void Fail(ILogger& logger, const std::string& text)
{
    logger.Error(text);
    throw std::invalid_argument(text);
}
}

UnitsDB::UnitsDB(const Json& source, Ref<ILogger> logger) : m_logger(logger)
{
    for (const char* section : {"tankModulesInfo", "tavro", "consumables"})
        if (!source[section].IsList())
            Fail(*m_logger, Format("UnitsDB: summary data does not contain '{0}'!", section));

    ReadBuffs(source["buffs"]);
    const Json& modules = source["tankModulesInfo"];
    // Only the first entry of the list is used. An empty list passes the check above, so it gets
    // an empty Json here instead of an access to element 0.
    m_modules = New<UnitModulesInfo>(modules.Items().empty() ? Json() : modules.Items()[0]);
    ReadUnits(source["tavro"]);
    // Stays last, because each consumable is given this still unfinished catalogue and needs the
    // buffs and units in place.
    ReadConsumables(source["consumables"]);
}

void UnitsDB::ReadBuffs(const Json& list)
{
    for (const Json& entry : list.Items())
    {
        Ref<Buff> buff = New<Buff>(ObjectOrNull(entry, "buffs"));
        if (!m_buffs.Add(buff->Id(), buff))
            Fail(*m_logger, Format("UnitsDB: Dublicate buff {0}", buff->Id()));
    }
    // A second pass, because a buff may refer to a later one.
    for (const Json& entry : list.Items())
        m_buffs.At(ExtractOrDefault(entry, "id", -1))->PopulateDestroyBuffs(ReadIds(entry["destroyBuffs"]), m_buffs);
}

void UnitsDB::ReadUnits(const Json& list)
{
    for (const Json& entry : list.Items())
    {
        Ref<Unit> unit = New<Unit>(entry, m_modules);
        if (!m_units.Add(unit->Id(), unit))
            Fail(*m_logger, Format("UnitsDB: Dublicate unit {0}", unit->Id()));
    }
    // Unlocks may name units further down the list, hence a second pass here too.
    for (const Json& entry : list.Items())
        m_units.At(ExtractOrDefault(entry, "id", -1))->PopulateUnlockUnits(ReadIds(entry["unlockUnits"]), m_units);
}

void UnitsDB::ReadConsumables(const Json& list)
{
    for (const Json& entry : list.Items())
    {
        Ref<Consumable> consumable = New<Consumable>(entry, *this, *m_logger);
        int id = consumable->Id();
        if (!m_consumables.Add(id, consumable))
            Fail(*m_logger,
                Format("UnitsDB: Dublicate consumable {0}-{1} with {0}-{2}", id, consumable->Name(),
                    m_consumables.At(id)->Name()));
    }
}

IBuff& UnitsDB::GetBuff(int id) const
{
    const Ref<IBuff>* buff = m_buffs.Find(id);
    if (!buff)
        Fail(*m_logger, Format("UnitsDB: Buff with id '{0}' not found!", id));
    // Find returns a pointer to the stored Ref, so one star reaches the Ref and the other the
    // buff. Fail does not return, so the pointer is not null here.
    return **buff;
}
}
