/*
 * Keeps the ways to log in as rows of the table "logins", each with a kind, a login and the player
 * it leads to. Device ids are stored as digests, social ids as they came and e-mail addresses in
 * lower case, so whoever reads or writes a row must convert the login in the same way. Find serves
 * devices and social accounts, while FindAccount has its own query because it needs the password
 * hash too. Finding, linking and moving social accounts do nothing while books.SocialIds is off.
 */
#include "server/players/Logins.h"

#include <regex>

#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Secret.h"
#include "game/interfaces/data/link/LoginProof.h"
#include "server/Text.h"

namespace server
{

namespace
{

constexpr const char* Device = "device";
constexpr const char* Email = "email";
// Each name is both a field of the form and the kind in the table. Their order counts in
// FindSocial, where the first known account decides.
constexpr const char* SocialFields[]{
    "googlePlus", "mailruGCId", "steamId", "facebook", "vkontakte", "odnoklassniki", "mailru"};

std::optional<int> Find(Books& books, const char* kind, const std::string& login)
{
    Rows rows = books.Store.Query("SELECT player FROM logins WHERE kind = ? AND login = ?", kind, login);
    return rows.Next() ? std::optional(rows.Int(0)) : std::nullopt;
}

std::string NewDeviceId()
{
    std::string device = engine::Secret(16);
    // The places allow for the dashes already put in, so they must go upwards. They part 32 digits
    // into groups of 8, 4, 4, 4 and 12, as IsDeviceId expects.
    for (int place : {8, 13, 18, 23})
        device.insert(place, 1, '-');
    return device;
}

/// Whether a server can have issued it.
bool IsDeviceId(const std::string& text)
{
    static const std::regex form("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");
    return std::regex_match(text, form);
}

}

/// The id is a login credential, so only its digest is stored.
std::string Logins::LinkDevice(Books& books, const std::string& known, int player, DeviceOrigin origin)
{
    // An id that is already linked here, to whichever player, gives way to a new one.
    const std::string device = IsDeviceId(known) && !FindDevice(books, known) ? known : NewDeviceId();
    const std::string digest = engine::Sha512(device);
    // The proof name is stored beside the digest so that Prove can search for it.
    books.Store.Run("INSERT INTO logins (kind, login, proof_name, player, origin) VALUES (?, ?, ?, ?, ?)", Device,
        digest, Http::LoginProof::NameOf(digest, books.Url), player, int(origin));
    // The caller gets the id itself, which can't be read back from the table.
    return device;
}

std::optional<int> Logins::FindDevice(Books& books, const std::string& device)
{
    return device.empty() ? std::nullopt : Find(books, Device, engine::Sha512(device));
}

std::string Logins::Prove(Books& books, const std::string& names, const std::string& random)
{
    constexpr size_t mostNames = 200;   // more than any player has data folders
    constexpr size_t nameSize = 128;
    // Cutting the text first bounds the work of splitting to 200 * 129 = 25800 characters. Short
    // names could still give more than 200 parts, so the list is cut as well.
    std::vector<std::string> asked = engine::Split(names.substr(0, mostNames * (nameSize + 1)), ",");
    asked.resize(std::min(asked.size(), mostNames));
    const engine::Json list = engine::Json::List({asked.begin(), asked.end()});
    // The names travel as one JSON array, so the statement has a single parameter for them,
    // however many there are. The join brings in the experience to sort by.
    Rows rows = books.Store.Query("SELECT login FROM logins JOIN players ON id = player "
                                  "WHERE proof_name IN (SELECT value FROM json_each(?)) "
                                  "ORDER BY experience DESC LIMIT 1",
        list.Write());
    return rows.Next() ? Http::LoginProof::Of(rows.Text(0), random, books.Url) : "";
}

void Logins::EndPasswordDevices(Books& books, int player, const std::string& except)
{
    // Devices of the origin Start stay. The exception is hashed because the table holds digests.
    books.Store.Run("DELETE FROM logins WHERE player = ? AND kind = ? AND origin = ? AND login <> ?", player, Device,
        int(DeviceOrigin::Password), engine::Sha512(except));
}

bool Logins::IsSocial(const std::string& network)
{
    return std::ranges::find(SocialFields, network) != std::end(SocialFields);
}

std::optional<int> Logins::FindSocial(Books& books, const Form& form)
{
    // Accounts that nobody has linked are passed over, and the search goes on with the next
    // network.
    if (books.SocialIds)
        for (const char* field : SocialFields)
            if (!form[field].empty())
                if (std::optional<int> player = Find(books, field, form[field]))
                    return player;
    return std::nullopt;
}

bool Logins::IsOwner(Books& books, const Form& form, int player)
{
    // An empty optional is never equal to a number, so an unknown device or account counts as no
    // match.
    return FindDevice(books, form["device"]) == player || FindSocial(books, form) == player;
}

void Logins::LinkSocial(Books& books, const Form& form, int player)
{
    constexpr size_t longestId = 128;
    constexpr int mostOfOneNetwork = 5;
    if (!books.SocialIds)
        return;
    for (const char* field : SocialFields)
    {
        const std::string& id = form[field];
        // An id that somebody already has is skipped, so linking takes no account away from
        // anyone. With four accounts of one network a fifth is still added, but not a sixth.
        if (!id.empty() && id.size() <= longestId && !Find(books, field, id) &&
            books.Store.Number("SELECT count(*) FROM logins WHERE player = ? AND kind = ?", player, field) <
                mostOfOneNetwork)
            books.Store.Run("INSERT INTO logins (kind, login, player) VALUES (?, ?, ?)", field, id, player);
    }
}

void Logins::MoveSocial(Books& books, const Form& form, int player)
{
    // Only existing rows are updated. An account that isn't linked yet matches none and stays
    // unlinked.
    if (books.SocialIds)
        for (const char* field : SocialFields)
            if (!form[field].empty())
                books.Store.Run(
                    "UPDATE logins SET player = ? WHERE kind = ? AND login = ?", player, field, form[field]);
}

std::optional<Logins::Account> Logins::FindAccount(Books& books, const std::string& email)
{
    Rows row = books.Store.Query(
        "SELECT player, password FROM logins WHERE kind = ? AND login = ?", Email, engine::Lower(email));
    return row.Next() ? std::optional(Account{row.Int(0), row.Text(1)}) : std::nullopt;
}

void Logins::SetAccount(Books& books, const std::string& email, const Account& account)
{
    // Removing the old row first leaves the player with one address.
    books.Store.Run("DELETE FROM logins WHERE kind = ? AND player = ?", Email, account.Player);
    books.Store.Run("INSERT INTO logins (kind, login, password, player) VALUES (?, ?, ?, ?)", Email,
        engine::Lower(email), account.PasswordHash, account.Player);
}

}
