#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{
/// The kit of the rules' "specialOffer": a vehicle with its hangar slot and a paint, which each player can buy once.
class SpecialOffer
{
public:
    explicit SpecialOffer(const Books& books) : m_books(books), m_offer(books.Content.Rules["specialOffer"]) {}

    /// Lists it in the profile until the end of the week, unless the player has bought it or owns its vehicle.
    void Renew(Player& player) const;
    /// Returns the offer's product if it has this id, or else Null.
    const engine::Json& Product(const std::string& id) const;
    /// Returns whether the offer has this product id and the player's profile still lists it.
    bool IsOpenTo(const Player& player, const std::string& id) const;
    /// The price of an offer that isn't sold for cash.
    Amount Price() const;
    /// Delivers the parts that the product itself doesn't contain, and removes the offer permanently.
    void Deliver(Player& player) const;

private:
    const Books& m_books;
    const engine::Json& m_offer;
};
}
