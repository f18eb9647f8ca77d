/*
 * Converts an entry of the product catalogue from Json and back. The constructor and Serialize use
 * the same keys, and the enums are written as names, so renaming a key or an enum value affects
 * existing files.
 */
#include "game/economy/bank/platform/KorvaneProduct.h"

#include "engine/base/Format.h"

using namespace engine;

namespace KV
{
namespace
{
// Text that Parse can't turn into E throws, with the key and the whole entry in the message, so a
// bad type or store isn't replaced by a default.
template<class E> E RequiredMember(const Json& entry, const char* key)
{
    const std::optional<E> member = Parse<E>(entry[key].Text());
    if (!member)
        throw std::invalid_argument(Format("no valid \"{0}\" in {1}", key, entry.Write()));
    return *member;
}
}

KorvaneProduct::KorvaneProduct(const Json& entry)
    : Id(entry["Id"].Text()),
      Type(RequiredMember<ProductType>(entry, "Type"))
{
    for (const Json& other : entry["IdOverrides"].Items())
        IdOverrides.push_back({other["Id"].Text(), RequiredMember<PlatformStore>(other, "Store")});
}

Json KorvaneProduct::Serialize() const
{
    Json overrides = Json::List();
    for (const StoreSpecificId& other : IdOverrides)
        overrides.Add(Json::Object({{"Id", other.Id}, {"Store", NameOf(other.Store)}}));
    return Json::Object({{"Id", Id}, {"Type", NameOf(Type)}, {"IdOverrides", overrides}});
}
}
