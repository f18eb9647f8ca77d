#include "server/clans/Entry.h"

#include "server/Refusal.h"
#include "server/books/Time.h"

using namespace engine;
using Http::Error;

namespace server
{

void CheckEntry(const Books& books, const Player& player, const Clan& clan)
{
    int64_t ban = player["EndBanTimeForJoinClan"].Whole();
    int lowest = books.Content.Options["ClanSettings"]["minLevelRequest"].Int();
    Require(player.Level() >= lowest, Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN);
    if (ban > books.Now)
        throw Refusal{Error::CLAN_BAN_ON_ENTRY, Json::Object({{"EndBanTimeForJoinClan", ban}})};
    Require(!clan.IsFull(), Error::CLAN_IS_FULL);
}

void RememberRefusal(Books& books, int player, int clan, Proposal proposal)
{
    books.Store.Run("DELETE FROM clan_refusals WHERE player = ? AND time <= ?", player, books.Now - Week);
    books.Store.Run("INSERT OR REPLACE INTO clan_refusals (player, clan, is_invitation, time) VALUES (?, ?, ?, ?)",
        player, clan, int(proposal == Proposal::Invitation), books.Now);
}

void CheckRefusals(Books& books, int player, int clan, Proposal proposal)
{
    Require(!books.Store
                 .Query("SELECT 1 FROM clan_refusals WHERE player = ? AND clan = ? AND is_invitation = ? AND time > ?",
                     player, clan, int(proposal == Proposal::Invitation), books.Now - Week)
                 .Next(),
        Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);
}

void AskToJoin(Books& books, const Player& player, int clanId)
{
    Require(!Clan::Of(books, player.Id()), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    std::optional<Clan> clan = Clan::Load(books, clanId);
    Require(clan.has_value());
    CheckEntry(books, player, *clan);
    CheckRefusals(books, player.Id(), clanId, Proposal::Request);
    books.Store.Run("INSERT INTO clan_requests (clan, player, time) VALUES (?, ?, ?) ON CONFLICT DO NOTHING", clanId,
        player.Id(), books.Now);
    Require(books.Store.Changes() > 0, Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);

    constexpr int mostOfPlayer = 20, mostOfClan = 100;
    books.Store.Run("DELETE FROM clan_requests WHERE player = ?1 AND clan IN "
                    "(SELECT clan FROM clan_requests WHERE player = ?1 ORDER BY time DESC LIMIT -1 OFFSET ?2)",
        player.Id(), mostOfPlayer);
    books.Store.Run("DELETE FROM clan_requests WHERE clan = ?1 AND player IN "
                    "(SELECT player FROM clan_requests WHERE clan = ?1 ORDER BY time DESC LIMIT -1 OFFSET ?2)",
        clanId, mostOfClan);
}

}
