/*
 * Caps stored times in a player's record at the latest value that the present clock could have
 * given them. LimitWaits goes through single fields, then running module upgrades, then
 * productions. Each step compares first and edits the record only when a time lies too far ahead,
 * so a second run at the same clock changes nothing.
 */
#include "server/players/Waits.h"

#include "game/interfaces/economy/GlobalMapTypeProduct.h"

using namespace engine;
using KV::GlobalMapTypeProduct;

namespace server
{

namespace
{

// Lowers the value to the given limit, and never raises it.
void KeepWithin(Player& player, const char* key, int64_t latest)
{
    if (player[key].Whole() > latest)
        player.Edit(key) = latest;
}

void LimitUpgrades(const Books& books, Player& player)
{
    const std::vector<int64_t>& durations = books.Content.Goods.ResearchSeconds();
    for (const auto& [id, record] : player["Tavro"].Members())
    {
        // A level past the end of the table, or a negative one, which the cast turns into a huge
        // number, is skipped by the test below.
        const auto level = size_t(record["moduleLevels"][record["awaitedModule"].Text()].Int());
        if (!Vehicle::IsUpgrading(record) || level >= durations.size())
            continue;
        // An upgrade that starts right now ends after its full duration. With a duration of 3600,
        // none may be ready later than 3600 seconds from now.
        const int64_t latest = GameTime(books.Now) + durations[level];
        if (record["moduleReadyTime"].Whole() > latest)
            player.Edit("Tavro").At(id).Set("moduleReadyTime", latest);
    }
}

/// Returns the latest times that this production can have now.
std::vector<std::pair<const char*, int64_t>> LatestTimesOf(const Json& production, int64_t now)
{
    const int64_t end = now + production["duration"].Whole();
    switch (GlobalMapTypeProduct(production["type"].Int()))
    {
    case GlobalMapTypeProduct::buyingConsumable:
        return {{"startTimeReceipt", end}};
    // With a duration of 60 and a timeout of 300, the cooldown may end at now + 60 and the buff at
    // now + 360.
    case GlobalMapTypeProduct::buyingBuff:
        return {{"cooldown", end}, {"deathTime", end + production["timeout"].Whole()}};
    // This is the moment of the last collection, not an end, so it can't lie after now.
    default:
        return {{"lastGetTime", now}};
    }
}

void LimitProductions(const Books& books, Player& player)
{
    // The limits are applied to a copy, and the player's record is edited only if the copy ends up
    // different.
    Json own = player["IndividualProductions"];
    for (Json& progress : own.Items())
        for (const Json& production : books.Content.Options["IndividualProduction"]["productions"].Items())
            if (production["id"] == progress["id"])
                for (const auto& [key, latest] : LatestTimesOf(production, books.Now))
                    if (std::as_const(progress)[key].Whole() > latest)
                        progress.Set(key, latest);
    if (own != player["IndividualProductions"])
        player.Edit("IndividualProductions") = std::move(own);
}

}

void LimitWaits(const Books& books, Player& player)
{
    KeepWithin(player, "NextDayServerTime", EndOfDay(books.Now));
    KeepWithin(player, "EndBanTimeForJoinClan", books.Now + Day);
    KeepWithin(player, "SalesAnnounced", books.Now);
    LimitUpgrades(books, player);
    LimitProductions(books, player);
}

}
