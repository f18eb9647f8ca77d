#pragma once

#include "engine/base/text/Json.h"
#include "server/books/Amount.h"

namespace server
{
struct Books;
class Player;

/// The sales that are active for a player, from the options' "DiscountOfferItems". A sale has a fixed "endTime", or
/// "renews" each "day" or "week": then the next one begins when it ends. Sales of camouflages and decals, which the
/// client shows without an end, last until it loads the options anew.
class Offers
{
public:
    Offers(const Books& books, const Player& player);

    /// Records that the sales are sent to the player now, and returns them with their end times.
    static engine::Json Announce(const Books& books, Player& player);

    Amount VehiclePrice(int vehicle, Amount price) const;
    Amount ResearchPrice(int vehicle, Amount price) const;
    Amount ItemPrice(int item, Amount price) const;
    /// What a currency pack holds in place of its usual content; none without an offer.
    std::optional<Amount> PackContent(const std::string& product) const;
    int64_t ExtraPremiumSeconds(const std::string& product) const;

private:
    /// Null when there is none, or it had ended at that time.
    const engine::Json& Find(const char* list, const engine::Json& id, int64_t time) const;
    static Amount Less(Amount price, const engine::Json& percent);

    const engine::Json& m_offers;
    int64_t m_now;
    int64_t m_announced;
};
}
