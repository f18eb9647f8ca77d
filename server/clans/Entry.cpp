/*
 * Decides whether a player may enter a clan, and keeps the join requests and refusals between
 * players and clans. AskToJoin runs its checks in turn and throws at the first that fails, so a
 * request is stored only after they have passed. Requests and refusals have a table each, and a
 * row in either can block a new request.
 */
#include "server/clans/Entry.h"

#include "server/books/Time.h"

using namespace engine;
using Http::Error;

namespace server
{

std::optional<Refusal> ObstacleToEntry(const Books& books, const Player& player)
{
    const int64_t ban = player["EndBanTimeForJoinClan"].Whole();
    if (player.Level() < books.Content.Options["ClanSettings"]["minLevelRequest"].Int())
        return Refusal{Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN};
    // A ban that ends exactly now no longer holds. The refusal carries the ban's end along.
    if (ban > books.Now)
        return Refusal{Error::CLAN_BAN_ON_ENTRY, Json::Object({{"EndBanTimeForJoinClan", ban}})};
    return std::nullopt;
}

void CheckEntry(const Books& books, const Player& player, const Clan& clan)
{
    if (std::optional<Refusal> obstacle = ObstacleToEntry(books, player))
        throw *obstacle;
    Require(!clan.IsFull(), Error::CLAN_IS_FULL);
}

void RememberRefusal(Books& books, int player, int clan, Proposal proposal)
{
    // The cut-off mirrors WasRefused, which counts only times after Now - Week, so the rows
    // deleted here had no effect any more.
    books.Store.Run("DELETE FROM clan_refusals WHERE player = ? AND time <= ?", player, books.Now - Week);
    books.Store.Run("INSERT OR REPLACE INTO clan_refusals (player, clan, is_invitation, time) VALUES (?, ?, ?, ?)",
        player, clan, int(proposal == Proposal::Invitation), books.Now);
}

bool WasRefused(Books& books, int player, int clan, Proposal proposal)
{
    return books.Store
        .Query("SELECT 1 FROM clan_refusals WHERE player = ? AND clan = ? AND is_invitation = ? AND time > ?", player,
            clan, int(proposal == Proposal::Invitation), books.Now - Week)
        .Next();
}

bool HasAsked(Books& books, int player, int clan)
{
    return books.Store.Query("SELECT 1 FROM clan_requests WHERE clan = ? AND player = ?", clan, player).Next();
}

void AskToJoin(Books& books, const Player& player, int clanId)
{
    Require(!Clan::Of(books, player.Id()), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    std::optional<Clan> clan = Clan::Load(books, clanId);
    Require(clan.has_value());
    CheckEntry(books, player, *clan);
    // An open request and a refusal of the last week give the same error.
    const bool isRepeated =
        HasAsked(books, player.Id(), clanId) || WasRefused(books, player.Id(), clanId, Proposal::Request);
    Require(!isRepeated, Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);
    books.Store.Run("INSERT INTO clan_requests (clan, player, time) VALUES (?, ?, ?)", clanId, player.Id(), books.Now);

    constexpr int mostOfPlayer = 20, mostOfClan = 100;
    // LIMIT -1 means no limit, so whatever lies behind the 20 newest goes: of 21 requests the
    // oldest. The insert comes first, so that the new request is counted too.
    books.Store.Run("DELETE FROM clan_requests WHERE player = ?1 AND clan IN "
                    "(SELECT clan FROM clan_requests WHERE player = ?1 ORDER BY time DESC LIMIT -1 OFFSET ?2)",
        player.Id(), mostOfPlayer);
    books.Store.Run("DELETE FROM clan_requests WHERE clan = ?1 AND player IN "
                    "(SELECT player FROM clan_requests WHERE clan = ?1 ORDER BY time DESC LIMIT -1 OFFSET ?2)",
        clanId, mostOfClan);
}

}
