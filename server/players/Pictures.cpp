/*
 * Stores posted pictures in the database under random names, and deletes old ones by a limit for
 * each player and one for all of them together.
 */
#include "server/players/Pictures.h"

#include "engine/base/text/Digest.h"
#include "engine/base/text/Secret.h"
#include "server/Refusal.h"

namespace server
{

std::string Pictures::Add(Books& books, int player, const std::string& base64)
{
    constexpr size_t largest = 4 << 20;
    constexpr int keptOfPlayer = 5;
    constexpr int64_t keptBytes = 800 << 20;
    // Text that isn't valid Base64 becomes an empty picture, which has no type and so fails the
    // check below.
    const std::string picture = engine::FromBase64(base64).value_or("");
    Require(!TypeOf(picture).empty() && picture.size() <= largest);

    std::string name = engine::Secret(16);
    books.Store.Run("INSERT INTO pictures (name, player, data) VALUES (?, ?, ?)", name, player, picture);
    // Skips the player's five newest and deletes the rest, so a sixth picture pushes out the
    // first. SQLite wants a LIMIT before OFFSET, and -1 means none.
    books.Store.Run("DELETE FROM pictures WHERE id IN "
                    "(SELECT id FROM pictures WHERE player = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
        player, keptOfPlayer);
    const auto dropOldest = [&books] {
        books.Store.Run("DELETE FROM pictures WHERE id = (SELECT min(id) FROM pictures)");
        return books.Store.Changes() > 0;
    };
    // The total is read anew after each deletion and has to shrink with it. An empty table ends
    // the loop too, as nothing is deleted then.
    while (books.Store.Number("SELECT value FROM marks WHERE name = 'picture_bytes'") > keptBytes && dropOldest())
    {
    }
    return name;
}

std::optional<std::string> Pictures::Find(Books& books, const std::string& name)
{
    Rows row = books.Store.Query("SELECT data FROM pictures WHERE name = ?", name);
    return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

std::string Pictures::TypeOf(const std::string& picture)
{
    return picture.starts_with("\x89PNG\r\n") ? "image/png" : picture.starts_with("\xFF\xD8\xFF") ? "image/jpeg" : "";
}

}
