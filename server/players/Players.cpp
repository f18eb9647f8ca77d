/*
 * Creates, loads and saves players, each as a row in players and a Json record in records. A new
 * record is put together from the rules, and a loaded one is filled up from them. The row repeats
 * the name and experience of the record, and Save() writes both. The name_key, which IsTaken()
 * compares, is set by Rename().
 */
#include "server/players/Players.h"

#include "server/Refusal.h"
#include "server/Text.h"
#include "server/books/Time.h"
#include "server/players/GameDay.h"

using namespace engine;

namespace server
{

namespace
{

// The Vehicle changes the record that it was made with, so that record is what gets returned. An
// unknown status name in the rule throws.
Json FirstVehicle(const Books& books, int id, const Json& rule)
{
    KV::Status status = Parse<KV::Status>(rule["status"].Text()).value();
    Json record = Vehicle::NewRecord(id, status);
    for (const auto& [module, level] : rule["moduleLevels"].Members())
        record.At("moduleLevels").Set(module, level);
    Vehicle vehicle(record);
    const Catalogue& goods = books.Content.Goods;
    if (vehicle.IsOwn())
        vehicle.AddShells(goods, Item::SilverShells);
    if (rule["goldShells"].Bool())
        vehicle.AddShells(goods, Item::GoldShells);
    for (const Json& item : rule["items"].Items())
        vehicle.Put(item["slot"].Int(), goods.GetItem(item["id"].Int()), item["count"].Int());
    return record;
}

// A vehicle id that several rules name gets the record of the last one.
void AddVehicles(const Books& books, Json& record, const Json& rules)
{
    for (const Json& rule : rules.Items())
        for (const Json& id : rule["ids"].Items())
            record.At("Tavro").Set(std::to_string(id.Int()), FirstVehicle(books, id.Int(), rule));
}

// A ready player's entries replace whole top-level entries of the new player's record. His
// vehicles come from his own rules instead of the new player's, not in addition to them.
Json FirstRecord(const Books& books)
{
    const Json& rules = books.Content.Rules;
    const Json& newPlayer = rules["newPlayer"];
    const Json& readyPlayer = rules["readyPlayer"];

    Json record = newPlayer["record"];
    if (books.ReadyPlayers)
        for (const auto& [key, value] : readyPlayer["record"].Members())
            record.Set(key, value);
    AddVehicles(books, record, (books.ReadyPlayers ? readyPlayer : newPlayer)["vehicles"]);
    return record;
}

}

Player Players::Create(Books& books)
{
    // The default name contains the id, so the row is inserted first.
    books.Store.Run("INSERT INTO players (name_key) VALUES ('')");
    Player player(int(books.Store.LastId()), FirstRecord(books));
    std::string name = "Player" + std::to_string(player.Id());
    // If Player7 is taken, Player7_ is tried, then Player7__.
    while (IsTaken(books, name))
        name += '_';
    // The name and the first day come before Save(), which stores them with the rest of the
    // record.
    Rename(books, player, name);
    GameDay::Begin(books, player);
    Save(books, player);
    if (books.ReadyPlayers)
        for (const Json& notification : books.Content.Rules["readyPlayer"]["answeredNotifications"].Items())
            MarkAnswered(books, player.Id(), notification.Int());
    return player;
}

// Marking a notification twice changes nothing.
void Players::MarkAnswered(Books& books, int id, int notification)
{
    books.Store.Run("INSERT INTO answered_notifications (player, notification) VALUES (?, ?) ON CONFLICT DO NOTHING",
        id, notification);
}

Player Players::Load(Books& books, int id)
{
    Rows rows =
        books.Store.Query("SELECT record, changed_at FROM records JOIN players ON id = player WHERE player = ?", id);
    Require(rows.Next());
    std::optional<Json> record = Json::Parse(rows.Text(0));
    if (!record)
        throw std::runtime_error("The record of player " + std::to_string(id) + " is broken");
    // Adds the entries that records of older server versions lack.
    for (const auto& [key, value] : books.Content.Rules["newPlayer"]["record"].Members())
        if (!record->Find(key))
            record->Set(key, value);
    // The added entries don't count as edits, as they were set before the Player existed.
    // changed_at becomes NewsTime(), which Save() writes back unless there is news.
    return Player(id, std::move(*record), rows.Long(1));
}

void Players::Save(Books& books, const Player& player)
{
    books.Store.Run(
        "INSERT OR REPLACE INTO records (player, record) VALUES (?, ?)", player.Id(), player.Record().Write());
    books.Store.Run("UPDATE players SET name = ?, experience = ?, changed_at = ? WHERE id = ?",
        player["NickName"].Text(), player["Experience"].Whole(), player.HasNews() ? books.Now : player.NewsTime(),
        player.Id());
}

bool Players::Exists(Books& books, int id)
{
    return books.Store.Query("SELECT 1 FROM players WHERE id = ?", id).Next();
}

bool Players::IsModerator(Books& books, int id)
{
    return books.Store.Query("SELECT 1 FROM players WHERE id = ? AND moderator", id).Next();
}

// With exceptPlayer, a player can take a name whose key equals that of his present one.
bool Players::IsTaken(Books& books, std::string_view name, int exceptPlayer)
{
    return books.Store.Query("SELECT 1 FROM players WHERE name_key = ? AND id <> ?", NameKey(name), exceptPlayer)
        .Next();
}

// Doesn't check the name, so call IsTaken() first. The key is stored at once, the name itself with
// the next Save().
void Players::Rename(Books& books, Player& player, const std::string& name)
{
    player.Change("NickName") = name;
    books.Store.Run("UPDATE players SET name_key = ? WHERE id = ?", NameKey(name), player.Id());
}

}
