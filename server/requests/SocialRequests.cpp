/*
 * Handles what players do to each other and on social networks: friends, black list, chat bans,
 * rewarded activities, offers and uploaded pictures. Lists and bans are written straight to the
 * store, while activities and offers are kept in the player's record. Handlers that concern
 * another player get his id through AskedPlayer, which refuses the request before anything is
 * written.
 */
#include "game/interfaces/social/SocialAction.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/players/Pictures.h"
#include "server/players/Players.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::DataKey;
using KV::SocialAction;

namespace server
{

namespace
{

constexpr int LongestList = 200;   // of friends, and of players on the black list

/// The other player whom the request names.
int AskedPlayer(Exchange& exchange)
{
    // Naming oneself is refused as well, so nobody becomes his own friend or bans himself.
    int other = exchange.Whole("playerId");
    Require(other != exchange.Player().Id() && Players::Exists(exchange.Books, other));
    return other;
}

void AddFriend(Exchange& exchange)
{
    // The 200th friend is still accepted, as 199 are stored by then. A full list refuses even a
    // player who is already on it, because the count comes before the insert.
    Require(exchange.Books.Store.Number("SELECT count(*) FROM friends WHERE player = ?", exchange.Player().Id()) <
            LongestList,
        Http::Error::INTERNAL_FRIENDS_LIST_IS_FULL);
    // Stores one direction only: the other player's own list stays as it is. Adding the same
    // friend twice changes nothing.
    exchange.Books.Store.Run("INSERT INTO friends (player, other) VALUES (?, ?) ON CONFLICT DO NOTHING",
        exchange.Player().Id(), AskedPlayer(exchange));
}

void RemoveFriend(Exchange& exchange)
{
    // Succeeds without effect when the two are not friends.
    exchange.Books.Store.Run(
        "DELETE FROM friends WHERE player = ? AND other = ?", exchange.Player().Id(), AskedPlayer(exchange));
}

void AddToBlackList(Exchange& exchange)
{
    Require(exchange.Books.Store.Number("SELECT count(*) FROM black_list WHERE player = ?", exchange.Player().Id()) <
            LongestList,
        Http::Error::INTERNAL_CHAT_BLACKLIST_IS_FULL);
    exchange.Books.Store.Run("INSERT INTO black_list (player, other) VALUES (?, ?) ON CONFLICT DO NOTHING",
        exchange.Player().Id(), AskedPlayer(exchange));
}

void BanFromChat(Exchange& exchange)
{
    Books& books = exchange.Books;
    Require(Players::IsModerator(books, exchange.Player().Id()));
    // Counted from now, so a new ban replaces the end of an earlier one and is not added to it.
    int64_t end = books.Now + books.Content.Options["Chat"]["moderatorAvailableBanTime"].Whole();
    books.Store.Run("UPDATE players SET chat_ban_until = ? WHERE id = ?", end, AskedPlayer(exchange));
}

void ReportActivity(Exchange& exchange)
{
    Player& player = exchange.Player();
    std::optional<SocialAction> action = Parse<SocialAction>(exchange.Text("action"));
    Require(action.has_value());
    // A reference into the player's record, so the push_back below changes the record itself. Each
    // activity is listed once, however often it is reported.
    std::vector<Json>& activities = player.Edit("SocialActivity").Items();
    if (std::ranges::find(activities, Json(NameOf(*action))) == activities.end())
        activities.push_back(NameOf(*action));

    // Other activities are just noted. The flag set at the end makes a second getSocialReward stop
    // here, so the reward is paid once.
    if (action != SocialAction::getSocialReward || player["IsSocialActivated"].Bool())
        return;
    player.Earn(Amount(exchange.Books.Content.Options["GameData"]["socialActivationReward"]));
    player.Change("IsSocialActivated") = true;
}

void ClickOffer(Exchange& exchange)
{
    const std::string& offer = exchange.Rest;
    // The name comes from the client and becomes a key in the record, so only offers in the
    // options are let in.
    Require(exchange.Books.Content.Options["KorvaneOffer"]["games"].Find(offer));
    exchange.Player().Change("KorvaneOffers").Set(offer, Json::Object({{"status", "Clicked"}}));
}

void DeclinePayment(Exchange&) { throw Refusal{Http::Error::BILLING_WRONG_PAYMENT}; }

// The portals' walls exist in browser builds only. The address that the client names is never opened.

void PostToVk(Exchange& exchange)
{
    Pictures::Add(exchange.Books, exchange.Player().Id(), exchange.Text("image"));
    exchange.Answer.Set("server", "local");
    exchange.Answer.Set("photo", "[]");
    exchange.Answer.Set("hash", "local");
}

// The picture's name serves as the key of its entry in the answer, with a fixed token as the
// value.
void PostToOk(Exchange& exchange)
{
    std::string picture = Pictures::Add(exchange.Books, exchange.Player().Id(), exchange.Text("image"));
    Json photo = Json::Object({{"token", "local"}});
    exchange.Answer.Set("photos", Json::Object({{picture, std::move(photo)}}));
}

void PostScreenshot(Exchange& exchange)
{
    std::string picture = Pictures::Add(exchange.Books, exchange.Player().Id(), exchange.Text("image"));
    exchange.Answer.Set("url", exchange.Books.Url + "/pictures/" + picture);
}

}

void AddSocialRequests(Routes& routes)
{
    routes.Add(DataKey::AddFriend, AddFriend);
    routes.Add(DataKey::RemoveFriend, RemoveFriend);
    routes.Add(DataKey::AddToBlackList, AddToBlackList);
    routes.Add(DataKey::ChatBan, BanFromChat);
    routes.Add("/player/socialActivity", ReportActivity);
    routes.Add("/korvane/offers/click/", ClickOffer);
    routes.Add("/billing/fb/check", DeclinePayment);
    routes.Add("/upload/vk/wall", PostToVk);
    routes.Add("/upload/ok/wall", PostToOk);
    routes.Add("/upload/screenshot", PostScreenshot);
}

}
