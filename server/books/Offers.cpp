/*
 * Works out what a player pays or gets while sales run. Announce() records when the sales were
 * sent, and a later Offers object reads that moment: decals and patterns are judged by it,
 * vehicles and bank products by the present less PressDelay. Each lookup goes through Find(),
 * whose null result must read as 0 percent or 0 days, so that without a sale the usual values
 * stay.
 */
#include "server/books/Offers.h"

#include "server/Books.h"
#include "server/players/Player.h"

#include "server/books/Time.h"

using namespace engine;

namespace server
{

namespace
{

// A sale that renews is never over; an end equal to the given time already counts as over.
bool IsOver(const Json& offer, int64_t time)
{
    return !offer.Find("renews") && offer["endTime"].Whole(std::numeric_limits<int64_t>::max()) <= time;
}

}

// m_offers refers into the books' options, so the object must not outlive them.
Offers::Offers(const Books& books, const Player& player)
    : m_offers(books.Content.Options["DiscountOfferItems"]),
      m_now(books.Now - PressDelay),
      m_announced(player["SalesAnnounced"].Whole(books.Now))
{
}

/// A sale with "fullScreenFromLevel" isn't shown full screen to players below that level.
Json Offers::Announce(const Books& books, Player& player)
{
    player.Take("SalesAnnounced") = books.Now;
    const Json& offers = books.Content.Options["DiscountOfferItems"];
    // A copy, since the ends and flags set below differ by player and time while the options are
    // shared.
    Json announced = offers.IsObject() ? offers : Json::Object();
    for (const char* list : {"BankOffers", "VIPOffers", "TankOffers"})
        for (size_t i = 0; i < announced[list].Count(); ++i)
        {
            Json& offer = announced.At(list).Items()[i];
            if (const Json* period = offer.Find("renews"))
                offer.Set("endTime", period->Text() == "day" ? books.Calendar.EndOfDay(books.Now) : books.WeekEnd);
            if (offer.Find("fullScreenFromLevel"))
                offer.Set("fullScreen", player.Level() >= offer["fullScreenFromLevel"].Int());
        }
    for (const char* list : {"PatternOffers", "DecalOffers"})   // the client shows these without their end
        std::erase_if(announced.At(list).Items(), [&](const Json& offer) { return IsOver(offer, books.Now); });
    return announced;
}

Amount Offers::VehiclePrice(int vehicle, Amount price) const
{
    return Less(price, Find("TankOffers", vehicle, m_now)["discount"]);
}

Amount Offers::ResearchPrice(int vehicle, Amount price) const
{
    return Less(price, Find("TankOffers", vehicle, m_now)["discountExp"]);
}

Amount Offers::ItemPrice(int item, Amount price) const
{
    const Json& decal = Find("DecalOffers", item, m_announced);
    return Less(price, (decal.IsNull() ? Find("PatternOffers", item, m_announced) : decal)["discount"]);
}

std::vector<Amount> Offers::ContentOf(const Json& product) const
{
    std::vector<Amount> content;
    for (const Json& amount : product["prices"].Items())
        content.emplace_back(amount);
    // front() and back() below need at least one amount.
    if (content.empty())
        return content;
    if (const Json& offer = Find("BankOffers", product["id"], m_now); !offer.IsNull())
        content.front() = Amount(offer["price"]);
    else if (product["showBonusPrice"].Bool() && product["type"].Text() != "Kit")
        content.back().Value += product["bonusPrice"].Whole();
    return content;
}

int64_t Offers::PremiumSeconds(const Json& product) const
{
    const int64_t usual = product["vipSeconds"].Whole();
    // A product without premium time gains none from a sale. 7 usual days and a durationDiff of 3
    // give 604800 + 259200 = 864000 seconds.
    return usual > 0 ? usual + Find("VIPOffers", product["id"], m_now)["durationDiff"].Whole() * Day : 0;
}

const Json& Offers::Find(const char* list, const Json& id, int64_t time) const
{
    // Static, because a reference to it is returned.
    static const Json none;
    for (const Json& offer : m_offers[list].Items())
        if (offer["id"] == id && !IsOver(offer, time))
            return offer;
    return none;
}

Amount Offers::Less(Amount price, const Json& percent)
{
    // The cast drops the fraction of the discount: 15 percent of 999 is 149.85, so 149 is taken
    // off and 850 remains.
    price.Value -= int64_t(double(price.Value) * percent.Number() / 100);
    return price;
}

}
