#include "server/books/Offers.h"

#include "server/books/Time.h"

using namespace engine;

namespace server
{

Amount Offers::ItemPrice(int item, Amount price) const
{
    const Json& decal = Find("DecalOffers", item);
    return Less(price, (decal.IsNull() ? Find("PatternOffers", item) : decal)["discount"]);
}

Amount Offers::ProductPrice(const std::string& product, Amount price) const
{
    const Json& offer = Find("BankOffers", product);
    return offer.IsNull() ? price : Amount(offer["price"]);
}

int64_t Offers::ExtraPremiumSeconds(const std::string& product) const
{
    return Find("VIPOffers", product)["durationDiff"].Whole() * Day;
}

const Json& Offers::Find(const char* list, const Json& id) const
{
    static const Json none;
    for (const Json& offer : m_offers[list].Items())
        if (offer["id"] == id && offer["endTime"].Whole(std::numeric_limits<int64_t>::max()) > m_now)
            return offer;
    return none;
}

Amount Offers::Less(Amount price, const Json& percent)
{
    price.Value -= int64_t(double(price.Value) * percent.Number() / 100);
    return price;
}

}
