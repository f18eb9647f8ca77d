/*
 * Turns one JSON entry into a GameOffer, with the id supplied by the caller.
 */
#include "game/interfaces/ads/GameOffer.h"

#include "game/core/json/Extract.h"

using namespace engine;
using namespace KV;

namespace Korvane::Offers
{
GameOffer GameOffer::fromDictionary(std::string id, const Json& data)
{
    GameOffer offer;
    offer.enabled = ExtractOrDefault(data, "enabled", false);
    offer.id = std::move(id);
    offer.name = ExtractOrDefault(data, "displayName", "");
    offer.bundleId = ExtractOrDefault(data, "bundleId", "");
    offer.url = ExtractOrDefault(data, "url", "");
    // Without a price that Price::From can read, the award stays as the offer's constructor set
    // it.
    offer.award = Price::From(data["price"]).value_or(offer.award);
    return offer;
}
}
