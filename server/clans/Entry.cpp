#include "server/clans/Entry.h"

#include "server/Refusal.h"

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

void AskToJoin(Books& books, const Player& player, int clanId)
{
    Require(!Clan::Of(books, player.Id()), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    std::optional<Clan> clan = Clan::Load(books, clanId);
    Require(clan.has_value());
    CheckEntry(books, player, *clan);
    constexpr int mostOfPlayer = 20, mostOfClan = 100;
    Require(books.Store.Number("SELECT count(*) FROM clan_requests WHERE player = ?", player.Id()) < mostOfPlayer,
        Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);
    Require(books.Store.Number("SELECT count(*) FROM clan_requests WHERE clan = ?", clanId) < mostOfClan,
        Error::CLAN_IS_FULL);
    books.Store.Run(
        "INSERT INTO clan_requests (clan, player) VALUES (?, ?) ON CONFLICT DO NOTHING", clan->Id(), player.Id());
    Require(books.Store.Changes() > 0, Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);
}

}
