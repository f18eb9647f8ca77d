/*
 * Loads the module tables from content or JSON, writes them as JSON, and prices the early finish
 * of an upgrade. The slots table drives reading and writing alike, so they agree on modules and
 * names. Fields fills only the component, while LoadFromDictionary also copies the modules to
 * TankModules.
 */
#include "game/data/catalogue/TankModuleInfos.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/data/catalogue/ReadList.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TankModuleInfos)

namespace
{
struct Slot
{
    const char* field;
    const char* key;   // in the game server's JSON
    ModuleType type;
};
// A module added here is also required in the JSON: LoadFromDictionary throws when its entry is
// missing.
constexpr Slot slots[] = {
    {"cannon", "cannonInfo", ModuleType::Cannon},
    {"reloader", "reloaderInfo", ModuleType::Reloader},
    {"armor", "armorInfo", ModuleType::Armor},
    {"engine", "engineInfo", ModuleType::Engine},
    {"tracks", "tracksInfo", ModuleType::Tracks},
};

template<class T> Json WriteNumbers(const std::vector<T>& numbers)
{
    Json list = Json::List();
    for (const T& number : numbers)
        list.Add(engine::WriteField(number));
    return list;
}

// Throws rather than falling back to a default, since a module without a known type or parameter
// is of no use.
template<class E> E Named(const Json& dictionary, const char* key)
{
    std::optional<E> member = Parse<E>(dictionary[key].Text());
    if (!member)
        throw std::invalid_argument(Format("a module's \"{0}\" is {1}", key, dictionary[key].Write()));
    return *member;
}
}

TankModuleInfos::Module TankModuleInfos::Module::FromDictionary(const Json& dictionary)
{
    return {Named<ModuleType>(dictionary, "type"), Named<VehicleParameter>(dictionary, "primaryParameter"),
        Named<VehicleParameter>(dictionary, "secondaryParameter"),
        ExtractOrDefault(dictionary, "priceRatio", Decimal()), ReadNumbers<Decimal>(dictionary["prices"])};
}

Json TankModuleInfos::Module::ToDictionary() const
{
    return Json::Object({{"type", NameOf(type)}, {"primaryParameter", NameOf(primaryParameter)},
        {"secondaryParameter", NameOf(secondaryParameter)}, {"priceRatio", Format("{0:F2}", priceRatio)},
        {"prices", WriteNumbers(prices)}});
}

// A price of 1000 with a ratio of 1.5 gives 1500. A level outside the list throws.
int TankModuleInfos::Module::GetPrice(int level) const { return (prices.at(level) * priceRatio).ToInt(); }

void TankModuleInfos::Module::Fields(FieldList& fields)
{
    fields("type", type)("primaryParameter", primaryParameter)("secondaryParameter", secondaryParameter);
    fields("priceRatio", priceRatio)("prices", prices);
}

void TankModuleInfos::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("speedupPrices", m_speedupPrices)("inventionTime", m_inventionTime);
    for (const Slot& slot : slots)
        m_modules[slot.type];   // adds all entries first, because adding one invalidates references
    for (const Slot& slot : slots)
        fields(slot.field, m_modules[slot.type]);
}

void TankModuleInfos::LoadFromDictionary(const Json& dictionary)
{
    // Built apart from the member, so that m_modules keeps its old content if an entry throws.
    Modules modules;
    for (const Slot& slot : slots)
        modules.Set(slot.type, Module::FromDictionary(dictionary[slot.key]));
    m_modules = modules;
    m_speedupPrices = ReadNumbers<Decimal>(dictionary["speedupPrices"]);
    m_inventionTime = ReadNumbers<float>(dictionary["inventionTime"]);
    TankModules::modules = std::move(modules);
}

Json TankModuleInfos::ToDictionary() const
{
    Json dictionary = Json::Object(
        {{"speedupPrices", WriteNumbers(m_speedupPrices)}, {"inventionTime", WriteNumbers(m_inventionTime)}});
    for (const Slot& slot : slots)
        dictionary.Set(slot.key, m_modules.Get(slot.type).ToDictionary());
    return dictionary;
}

// With times 0, 30, 60 and prices 10, 20, 40, having 45 minutes left selects level 2 and costs 40
// * 45 / 60 = 30. With 10 minutes left, level 1 gives 20 * 10 / 30 = 6.67, which is rounded up to
// 7.
int TankModuleInfos::DeliveryPrice(float minutes) const
{
    if (m_inventionTime.empty())
        throw std::logic_error("the module tables have no upgrade times");
    size_t last = m_inventionTime.size() - 1;
    size_t level = 0;
    // Finds the first level whose whole time covers the minutes left; a longer time stays at the
    // last level.
    while (level < last && minutes > m_inventionTime[level])
        ++level;
    // An upgrade that takes no time is free, and the division below would fail for it.
    if (m_inventionTime[level] == 0)
        return 0;
    // Multiplying before dividing keeps the price of a whole upgrade exact.
    Decimal price = m_speedupPrices.at(level) * Decimal(minutes) / Decimal(m_inventionTime.at(level));
    // Below the last level the price is rounded up and is at least 1; at the last level it is
    // rounded without a minimum.
    return level < last ? std::max(1, price.Ceiling().ToInt()) : price.Rounded().ToInt();
}
}
