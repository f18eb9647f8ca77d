/*
 * Reads a weekly award from JSON, refusing bad input by exception, and names the award component's
 * fields for the engine.
 */
#include "game/chat/model/WeeklyAward.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace Tavro::Models
{
ENGINE_CLASS(AwardForPlace)

WeeklyAward::WeeklyAward(WeeklyAwardsArea area, const Json& dictionary)
    : Area(area),
      AreaName(KV::ExtractOrDefault(dictionary, "name", "")),
      Place(KV::ExtractOrDefault(dictionary, "place", 0))
{
    // A missing place has become 0 by now, so it is refused just like a negative one.
    if (Place < 1)
        throw std::invalid_argument("place: Cannot be zero or negative!");
    const std::optional<KV::Price> price = KV::Price::From(dictionary["price"]);
    if (!price)
        throw std::invalid_argument("price: Cannot be null!");
    // Reached only with a price, so dereferencing the optional is valid here.
    Award = *price;
}

void MoneyIcon::Fields(FieldList& fields) { fields("currency", m_currency); }

void AwardForPlace::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("awardContainer", awardContainer)("moneyIcon", moneyIcon);
}
}
