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
    /// The currencies of a product of the bank. A sale replaces the first amount and the bonus; a kit's bonus isn't
    /// currency.
    std::vector<Amount> ContentOf(const engine::Json& product) const;
    /// The premium time of a product of the bank, with what a sale adds.
    int64_t PremiumSeconds(const engine::Json& product) const;

private:
    /// Null when there is none, or it had ended at that time.
    const engine::Json& Find(const char* list, const engine::Json& id, int64_t time) const;
    static Amount Less(Amount price, const engine::Json& percent);

    const engine::Json& m_offers;
    int64_t m_now;
    int64_t m_announced;
};
}
