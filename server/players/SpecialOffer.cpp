/*
 * Offers a kit once to each player and hands it over. Renew() lists the offer in the record,
 * IsOpenTo() relies on that list, and Deliver() empties it and notes the product in
 * DisabledInnaps, which stops Renew() from listing it again.
 */
#include "server/players/SpecialOffer.h"

#include "server/books/Slots.h"

using namespace engine;
using KV::Status;

namespace server
{
void SpecialOffer::Renew(Player& player) const
{
    Json& listed = player.Take("SpecialOffers") = Json::List();
    const bool isBought = std::ranges::count(player["DisabledInnaps"].Items(), m_offer["innap"]["id"]) > 0;
    if (!m_offer.IsObject() || isBought || player.Owns(m_offer["unitId"].Int()))
        return;
    listed.Add(m_offer);
    // Changes the listed copy, not the rule.
    listed.Items().back().Set("endTime", m_books.WeekEnd);
    listed.Items().back().Set("renews", "week");
}

const Json& SpecialOffer::Product(const std::string& id) const
{
    static const Json none;
    return m_offer["innap"]["id"].Text() == id ? m_offer["innap"] : none;
}

bool SpecialOffer::IsOpenTo(const Player& player, const std::string& id) const
{
    return Product(id).IsObject() && player["SpecialOffers"].Count() > 0;
}

Amount SpecialOffer::Price() const
{
    const Json& product = m_offer["innap"];
    return Amount(Json::Object({{"currency", product["currency"]}, {"value", product["costForPlayer"]}}));
}

void SpecialOffer::Deliver(Player& player) const
{
    player.Change("SpecialOffers") = Json::List();
    player.Change("DisabledInnaps").Add(m_offer["innap"]["id"]);
    const Catalogue& goods = m_books.Content.Goods;
    const VehicleModel* model = goods.FindVehicle(m_offer["unitId"].Int());
    if (!model)
        return;

    // Must come before SetStatus(), which would make him an owner in any case.
    if (player.Owns(model->Id))
        player.Earn(model->Price);   // refund: the player has bought the vehicle since the offer
    player.SetStatus(model->Id, Status::Bought);
    player.UnlockSuccessors(*model, goods);
    const int slots = player["TavroSlots"].Int();
    player.Change("TavroSlots") = slots + 1;

    // Comes after SetStatus(), as a player without a record of the vehicle would be refused.
    Vehicle vehicle = player.VehicleToChange(model->Id);
    vehicle.AddShells(goods, Item::SilverShells);
    // Install() needs the paint among the vehicle's items, so it is added first, with a deathTime
    // of 0 so that it doesn't expire. A paint that the vehicle already has stays as it is.
    for (auto [key, slot] : {std::pair("camouflageId", KV::SlotId::Camouflage), {"decalId", KV::SlotId::Decal}})
        if (const Item* paint = goods.FindItem(m_offer[key].Int()); paint && !vehicle.Has(paint->Id))
        {
            vehicle.AddUnused(*paint, 0);
            vehicle.Install(paint->Id, slot);
        }
}
}
