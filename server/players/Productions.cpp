/*
 * Looks up the offers of the global map and keeps the player's progress with them. Get() and
 * FindMine() return references into the options, while Progress() returns one into the player's
 * record, for the caller to fill in.
 */
#include "server/players/Productions.h"

#include "server/Refusal.h"

using namespace engine;

namespace server
{

const Json& Productions::Get(KV::GlobalMapTypeProduct type, int id) const
{
    auto found = std::ranges::find_if(m_productions.Items(),
        [&](const Json& production) { return production["type"].Int() == int(type) && production["id"].Int() == id; });
    Require(found != m_productions.Items().end(), Http::Error::INDIVIDUAL_PRODUCTION_NOT_FOUND);
    return *found;
}

// An empty product is turned away, or it could match an offer without an innapId.
const Json& Productions::FindMine(const std::string& product) const
{
    static const Json none;
    for (const Json& production : m_productions.Items())
        if (!product.empty() && production["innapId"].Text() == product)
            return production;
    return none;
}

// A new entry can move the others in memory, so finish with the reference before the next call.
Json& Productions::Progress(Player& player, const Json& production)
{
    std::vector<Json>& all = player.Change("IndividualProductions").Items();
    auto found = std::ranges::find(all, production["id"], [](const Json& entry) -> const Json& { return entry["id"]; });
    if (found != all.end())
        return *found;
    return all.emplace_back(Json::Object({{"type", production["type"]}, {"id", production["id"]}}));
}

void Productions::StartMine(const Books& books, Player& player, const Json& mine)
{
    Json& progress = Progress(player, mine);
    // Counts from the start of the present game day: a mine of 3 days that is started half a day
    // in ends after two and a half.
    progress.Set("deathTime", books.Calendar.EndOfDay(books.Now) - Day + mine["duration"].Whole());
    progress.Set("lastGetTime", 0);
}

}
