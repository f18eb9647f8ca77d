/*
 * Stores news about clans for each player and puts it into his profile. Tell() writes an entry,
 * and AddTo() later turns it into an invitation or a notification, depending on the event and on
 * whether the player has a clan. Showing an entry doesn't remove it; Answered() and Forget() do
 * that. The entry's id orders the news and is the number by which the player's answer names it.
 */
#include "server/clans/ClanNews.h"

#include "server/books/Time.h"
#include "server/clans/Entry.h"

using namespace engine;

namespace server
{

namespace
{

struct Entry
{
    int Number, ClanId;
    std::string ClanName;
    ClanEvent Event;
    bool IsPostponed;
};

// Collects all rows before any is used, because AddTo() loads clans while it goes through them,
// and a clan that ends then writes news itself.
std::vector<Entry> Read(Books& books, int player)
{
    std::vector<Entry> entries;
    for (Rows rows = books.Store.Query(
             "SELECT id, clan, clan_name, event, is_postponed FROM clan_news WHERE player = ? ORDER BY id", player);
         rows.Next();)
        entries.push_back(
            {rows.Int(0), rows.Int(1), rows.Text(2), Parse<ClanEvent>(rows.Text(3)).value(), rows.Int(4) != 0});
    return entries;
}

Json InvitationTo(const Clan& clan, const Entry& entry)
{
    return Json::Object({{"Event", "invite"}, {"id", std::to_string(entry.Number)},
        {"IsShowHoldOverButton", !entry.IsPostponed}, {"ClanInfo", clan.DescribeCard()}});
}

Json Notification(const Entry& entry)
{
    const std::string text = "UI_Mail_Clan" + NameOf(entry.Event);
    return Json::Object({{"id", entry.Number}, {"header", text + "_Title"}, {"text", text + "_Text"},
        {"clan", entry.ClanName}, {"buttons", Json::List({Json::Object({{"button", "OK"}})})}});
}

/// With the member's fee, also one that doesn't count yet.
Json Notification(const Entry& entry, const Clan& clan, const ClanMember& member, int64_t now)
{
    Json notification = Notification(entry);
    notification.Set("fee", clan.FeeOf(member));
    // A fee that counts already keeps the usual text. The hours are rounded up, so 90 minutes are
    // (5400 + 3599) / 3600 = 2 and the last minutes still show 1.
    if (const int64_t left = clan.CommonFeeBegins() - now; entry.Event == ClanEvent::Fee && left > 0)
    {
        notification.Set("text", "UI_Mail_ClanFee_Soon");
        notification.Set("hours", (left + Hour - 1) / Hour);
    }
    return notification;
}

}

void ClanNews::Tell(Books& books, int player, const Clan& clan, ClanEvent event)
{
    constexpr int mostInvitations = 10;
    // An entry that conflicts with the new one is deleted, not updated, so the news gets a new id
    // and an earlier postponement is forgotten.
    books.Store.Run("INSERT OR REPLACE INTO clan_news (player, clan, clan_name, event) VALUES (?, ?, ?, ?)", player,
        clan.Id(), clan["name"].Text(), NameOf(event));
    // Skips the ten newest invitations and deletes the rest. SQLite takes an OFFSET only after a
    // LIMIT, and -1 means no limit.
    books.Store.Run("DELETE FROM clan_news WHERE id IN (SELECT id FROM clan_news WHERE player = ? AND event = ? "
                    "ORDER BY id DESC LIMIT -1 OFFSET ?)",
        player, NameOf(ClanEvent::Invitation), mostInvitations);
}

int64_t ClanNews::Latest(Books& books, int player)
{
    return books.Store.Number("SELECT max(id) FROM clan_news WHERE player = ?", player);
}

// The player must be a member of ownClan, since the result of Find() is used unchecked.
void ClanNews::AddTo(Json& profile, Books& books, const Player& player, std::optional<Clan>& ownClan)
{
    const bool canJoin = !ownClan && !ObstacleToEntry(books, player);
    profile.Set("ClanNews", Latest(books, player.Id()));
    // News of a clan that isn't his is shown only if it tells of an exclusion or a dissolution,
    // which by nature outlast the membership.
    for (const Entry& entry : Read(books, player.Id()))
        if (entry.Event == ClanEvent::Invitation)
        {
            // Loading can dissolve the inviting clan, which then gives nothing here.
            const std::optional<Clan> inviting = canJoin ? Clan::Load(books, entry.ClanId) : std::nullopt;
            // The invitation of a full clan stays stored and appears once a place is free.
            if (inviting && !inviting->IsFull())
                profile.At("ClanNotification").Add(InvitationTo(*inviting, entry));
        }
        else if (ownClan && ownClan->Id() == entry.ClanId)
            profile.At("Notifications").Add(Notification(entry, *ownClan, *ownClan->Find(player.Id()), books.Now));
        else if (entry.Event == ClanEvent::Exclusion || entry.Event == ClanEvent::Dissolution)
            profile.At("Notifications").Add(Notification(entry));
}

void ClanNews::Answered(Books& books, int player, int number)
{
    // With the player in the condition, a number from somebody else's news deletes nothing.
    books.Store.Run("DELETE FROM clan_news WHERE player = ? AND id = ?", player, number);
}

void ClanNews::Forget(Books& books, int player, int clan)
{
    books.Store.Run("DELETE FROM clan_news WHERE player = ? AND clan = ?", player, clan);
}

bool ClanNews::IsInvited(Books& books, int player, int clan)
{
    return books.Store
        .Query("SELECT 1 FROM clan_news WHERE player = ? AND clan = ? AND event = ?", player, clan,
            NameOf(ClanEvent::Invitation))
        .Next();
}

int ClanNews::InvitingClan(Books& books, int player, int number)
{
    return int(books.Store.Number("SELECT clan FROM clan_news WHERE player = ? AND id = ? AND event = ?", player,
        number, NameOf(ClanEvent::Invitation)));
}

void ClanNews::PostponeInvitation(Books& books, int player, int number)
{
    // The invitation is still shown, but without the button to hold it over.
    books.Store.Run("UPDATE clan_news SET is_postponed = 1 WHERE player = ? AND id = ?", player, number);
}

}
