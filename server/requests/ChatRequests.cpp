/*
 * Serves the country and clan rooms, which are kept in the chat table, battle lines, which are
 * only checked and handed back, sticker kits, and the answers to notifications. A line for a room
 * passes AskedText and then Store, which writes it unless the sender is banned or it is a retry,
 * and the handler reads the room back with LinesOf. Clients name the last line that they have, so
 * they get only newer ones. A ban is reported as a time in the answer, not as an error.
 */
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/clans/Clan.h"
#include "server/clans/ClanNews.h"
#include "server/players/Players.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::DataKey;

namespace server
{

namespace
{

// Names the room in the table and in the answer, and also the request field with the client's last
// line of it when all rooms are polled.
constexpr const char* CountryRoom = "country";

/// The id of the last line that the client has of a room, or 0.
int LastKnownLine(Exchange& exchange, const char* field)
{
    return exchange.Fields.Has(field) ? exchange.Whole(field) : 0;
}

// The time at which the player's ban ends. It is in force while this is later than now.
int64_t BanOf(Exchange& exchange)
{
    return exchange.Books.Store.Number("SELECT chat_ban_until FROM players WHERE id = ?", exchange.Player().Id());
}

/// A line that consists of a sticker's name shows that sticker, so the player must own it.
bool MaySend(Exchange& exchange, const std::string& text)
{
    // A character takes up to four bytes, so 200 of them fit into 800. A longer text is refused
    // before the searches below.
    constexpr int longest = 200, longestInBytes = 4 * longest;
    if (text.size() > longestInBytes)
        return false;
    const std::vector<Json>& kits = exchange.Player()["ChatSmileKits"].Items();
    // The first kit that contains the name decides alone: the rules for ordinary text aren't
    // applied to a sticker.
    for (const auto& [kit, stickers] : exchange.Books.Content.Rules["stickers"].Members())
        if (std::ranges::find(stickers.Items(), Json(text)) != stickers.Items().end())
            return std::ranges::find(kits, Json(kit)) != kits.end();
    return Length(text) <= longest && !NameKey(text).empty() && StaysInLine(text);
}

// The battle, country and clan chats all take their text from here, so the same limits and the
// same error apply to them.
const std::string& AskedText(Exchange& exchange)
{
    const std::string& text = exchange.Fields["message"];
    Require(MaySend(exchange, text), Error::INTERNAL_INVALID_CHAT_MESSAGE);
    return text;
}

/// Validates a battle chat line. The sender then forwards the answer's last line to the other clients.
void CheckBattleLine(Exchange& exchange)
{
    exchange.KeepChangesBack();
    const std::string& text = AskedText(exchange);
    int64_t ban = BanOf(exchange);
    // A banned sender gets an empty list, so he has no line to forward, and the ban time tells the
    // client why.
    Json lines = Json::List();
    if (ban <= exchange.Books.Now)
        lines.Add(Json::Object({{"message", text}, {"team", exchange.Whole("team")},
            {"playerId", exchange.Player().Id()}, {"createTime", exchange.Books.Now}}));
    exchange.Answer.Set("ban", ban);
    exchange.Answer.Set("messages", std::move(lines));
}

/// Detects a retry after a lost answer: the text is the player's latest line in the room, and newer than any line that
/// the client has.
bool IsStoredAlready(Exchange& exchange, const std::string& room, const std::string& text)
{
    // If the client has lines up to 40 and the player's newest line is 42 with the same text, this
    // is a retry. Once the client names 42, the same text can be said again. Without the field the
    // limit is 0, so repeating the latest line counts as a retry.
    Rows latest = exchange.Books.Store.Query(
        "SELECT text FROM chat WHERE room = ? AND sender = ? AND id > ? ORDER BY id DESC LIMIT 1", room,
        exchange.PlayerId(), LastKnownLine(exchange, "lastMessageId"));
    return latest.Next() && latest.Text(0) == text;
}

void Store(Exchange& exchange, const std::string& room, const std::string& text)
{
    constexpr int keptLines = 500;
    Books& books = exchange.Books;
    // Neither case is an error: a banned sender is told of the ban in the answer, and a retry must
    // succeed like the first try. Both are tested before the throttle, so that it can't refuse a
    // retry.
    if (BanOf(exchange) > books.Now || IsStoredAlready(exchange, room, text))
        return;
    Require(
        books.ChatLines.Allows(std::to_string(exchange.PlayerId()), books.Now), Error::INTERNAL_INVALID_CHAT_MESSAGE);
    books.Store.Run(
        "INSERT INTO chat (room, sender, text, time) VALUES (?, ?, ?, ?)", room, exchange.PlayerId(), text, books.Now);
    // Keeps the room's newest 500 lines. The subquery skips those, and its limit of -1 means that
    // it returns all older ones.
    books.Store.Run(
        "DELETE FROM chat WHERE id IN (SELECT id FROM chat WHERE room = ? ORDER BY id DESC LIMIT -1 OFFSET ?)", room,
        keptLines);
}

/// Returns the room's lines after the one that the client names, or else the last 50.
Json LinesOf(Exchange& exchange, const std::string& room, const char* lastField)
{
    constexpr int most = 50;
    // The inner query picks the newest 50, so a client that is 200 lines behind misses the older
    // 150, and the outer one sorts them with the oldest first. Senders on the player's black list
    // are left out before the limit, so they take up no places. The left joins keep senders
    // without a clan, who get an empty name, the image Empty and the clan id -1.
    Rows rows = exchange.Books.Store.Query(
        "SELECT * FROM (SELECT chat.id, text, time, sender, name, experience, moderator, "
        "coalesce(state ->> 'name', ''), coalesce(state ->> 'image', 'Empty'), coalesce(clans.id, -1) "
        "FROM chat JOIN players ON players.id = sender LEFT JOIN clan_members ON clan_members.player = sender "
        "LEFT JOIN clans ON clans.id = clan WHERE room = ? AND chat.id > ? AND sender NOT IN "
        "(SELECT other FROM black_list WHERE black_list.player = ?) ORDER BY chat.id DESC LIMIT ?) ORDER BY 1",
        room, LastKnownLine(exchange, lastField), exchange.Player().Id(), most);
    Json lines = Json::List();
    // Columns are read by position, so this list must follow the order of the inner SELECT.
    while (rows.Next())
        lines.Add(Json::Object(
            {{"messageId", rows.Int(0)}, {"message", rows.Text(1)}, {"createTime", rows.Long(2)}, {"id", rows.Int(3)},
                {"nickName", rows.Text(4)}, {"experience", rows.Int(5)}, {"isModerator", rows.Int(6) != 0},
                {"clanName", rows.Text(7)}, {"clanImage", rows.Text(8)}, {"clanId", rows.Int(9)}}));
    return lines;
}

void TellRooms(Exchange& exchange)
{
    // One request asks for two rooms, so the last lines come in separate fields: country for this
    // room and lastMessageId for the clan's.
    Json rooms =
        Json::Object({{CountryRoom, Json::Object({{"messages", LinesOf(exchange, CountryRoom, CountryRoom)}})}});
    if (std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id()))
        rooms.Set("clan", Json::Object({{"messages", LinesOf(exchange, clan->ChatRoom(), "lastMessageId")}}));
    exchange.Answer.Set("ban", BanOf(exchange));
    exchange.Answer.Set("messages", std::move(rooms));
}

void SayInCountry(Exchange& exchange)
{
    int lowest = exchange.Books.Content.Options["Chat"]["minAccessLevel"].Int();
    Require(exchange.Text("room") == CountryRoom && exchange.Player().Level() >= lowest);
    Store(exchange, CountryRoom, AskedText(exchange));
    // Read after Store, so the answer brings back the new line along with those that others wrote
    // meanwhile.
    Json lines = Json::Object({{"messages", LinesOf(exchange, CountryRoom, "lastMessageId")}});
    exchange.Answer.Set("ban", BanOf(exchange));
    exchange.Answer.Set("messages", Json::Object({{CountryRoom, std::move(lines)}}));
}

// Speaking needs a clan, unlike polling, so a player without one is refused here.
Clan ChatClan(Exchange& exchange)
{
    std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
    Require(clan.has_value(), Error::PLAYER_NOT_IN_CLAN);
    return std::move(*clan);
}

/// The clan's new lines and, for those who lead it, the requests to join. Clients also poll without a clan.
struct RoomNews
{
    // Without a clan both lists stay empty, and the poll gets an ordinary answer instead of an
    // error.
    explicit RoomNews(Exchange& exchange)
    {
        std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
        if (!clan)
            return;
        Lines = LinesOf(exchange, clan->ChatRoom(), "lastMessageId");
        if (clan->Find(exchange.Player().Id())->Leads())
            Requests = clan->DescribeApplicants();
    }

    Json Lines = Json::List();
    Json Requests = Json::List();
};

void TellClanRoom(Exchange& exchange)
{
    RoomNews news(exchange);
    exchange.Answer.Set("ban", BanOf(exchange));
    exchange.Answer.Set("requests", std::move(news.Requests));
    exchange.Answer.Set("messages", std::move(news.Lines));
}

void SayInClan(Exchange& exchange)
{
    Store(exchange, ChatClan(exchange).ChatRoom(), AskedText(exchange));
    // Answers like a poll, so the sender receives his own line with its id.
    TellClanRoom(exchange);
}

void CountNews(Exchange& exchange)
{
    // The lines come through LinesOf, so the count stops at 50 and leaves out senders on the black
    // list.
    const RoomNews news(exchange);
    exchange.Answer.Set("count", int(news.Lines.Count()));
    exchange.Answer.Set("countRequests", int(news.Requests.Count()));
}

void BuyStickers(Exchange& exchange)
{
    Player& player = exchange.Player();
    const std::string& kit = exchange.Text("productCode");
    const std::vector<Json>& kits = exchange.Books.Content.Options["ChatSmileKits"].Items();
    auto offer = std::ranges::find_if(kits, [&](const Json& candidate) { return candidate["name"].Text() == kit; });
    std::vector<Json>& owned = player.Change("ChatSmileKits").Items();
    // Checked before paying, so a kit that is unknown or owned already costs nothing.
    Require(offer != kits.end() && std::ranges::find(owned, Json(kit)) == owned.end());
    player.Pay(Amount((*offer)["price"]));
    // MaySend looks for this name when the player sends one of the kit's stickers.
    owned.push_back(kit);
}

// The id alone doesn't tell the kind of notification, so each is tried. Those in the rules are
// shared by all players, so the answer is noted for this player, while his own are removed from
// his list. Clan news gets the id in any case.
void DismissNotification(Exchange& exchange)
{
    Player& player = exchange.Player();
    const int id = exchange.Whole("id");
    const auto isIt = [id](const Json& notification) { return notification["id"].Int() == id; };
    if (std::ranges::any_of(exchange.Books.Content.Rules["notifications"].Items(), isIt))
        Players::MarkAnswered(exchange.Books, player.Id(), id);
    // Looks before calling Take, so the list is taken for a change only if something will be
    // removed.
    if (std::ranges::any_of(player["OwnNotifications"].Items(), isIt))
        std::erase_if(player.Take("OwnNotifications").Items(), isIt);
    ClanNews::Answered(exchange.Books, player.Id(), id);
}

}

void AddChatRequests(Routes& routes)
{
    routes.Add(DataKey::SendBattleChatMessage, CheckBattleLine);
    routes.Add(DataKey::GetChatMessages, TellRooms);
    routes.Add(DataKey::SetChatMessage, SayInCountry);
    routes.Add(DataKey::GetClanChatMessages, TellClanRoom);
    routes.Add(DataKey::SetClanChatMessage, SayInClan);
    routes.Add(DataKey::CheckForNewMessagesChat, CountNews);
    routes.Add(DataKey::BuySmileKit, BuyStickers);
    routes.Add(DataKey::NotificationCallback, DismissNotification);
}

}
