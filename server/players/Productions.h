#pragma once

#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// The offers of the global map, from the options' "IndividualProduction". The player's record has one entry for each
/// running production.
class Productions
{
public:
    explicit Productions(const engine::Json& options) : m_productions(options["IndividualProduction"]["productions"]) {}

    /// Refused when there is none of this kind.
    const engine::Json& Get(KV::GlobalMapTypeProduct type, int id) const;
    /// The mine that is sold as this product; null when there is none.
    const engine::Json& FindMine(const std::string& product) const;

    /// The player's entry, made when there is none yet.
    static engine::Json& Progress(Player& player, const engine::Json& production);
    /// The present game day is the mine's first.
    static void StartMine(const Books& books, Player& player, const engine::Json& mine);

private:
    const engine::Json& m_productions;
};

}
