#pragma once

#include "server/books/Amount.h"

namespace server
{

/// The running sales, from the options' "DiscountOfferItems".
class Offers
{
public:
    Offers(const engine::Json& options, int64_t now) : m_offers(options["DiscountOfferItems"]), m_now(now) {}

    Amount VehiclePrice(int vehicle, Amount price) const
    {
        return Less(price, Find("TankOffers", vehicle)["discount"]);
    }
    Amount ResearchPrice(int vehicle, Amount price) const
    {
        return Less(price, Find("TankOffers", vehicle)["discountExp"]);
    }
    Amount ItemPrice(int item, Amount price) const;
    /// Of a product of the bank.
    Amount ProductPrice(const std::string& product, Amount price) const;
    int64_t ExtraPremiumSeconds(const std::string& product) const;

private:
    /// Null when there is none, or its time is over.
    const engine::Json& Find(const char* list, const engine::Json& id) const;
    static Amount Less(Amount price, const engine::Json& percent);

    const engine::Json& m_offers;
    int64_t m_now;
};

}
