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
    /// Its product, when that has this id. Else Null.
    const engine::Json& Product(const std::string& id) const;
    /// Gives what the product itself doesn't hold, and takes the offer away for good.
    void Deliver(Player& player) const;

private:
    const Books& m_books;
    const engine::Json& m_offer;
};
}
