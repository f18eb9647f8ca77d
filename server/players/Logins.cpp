#include "server/players/Logins.h"

#include "server/Refusal.h"
#include "server/Text.h"
#include "server/http/Digest.h"
#include "server/players/Password.h"

namespace server
{

namespace
{

constexpr const char* Device = "device";
constexpr const char* Email = "email";
constexpr const char* SocialFields[]{
    "googlePlus", "mailruGCId", "steamId", "facebook", "vkontakte", "odnoklassniki", "mailru"};

std::optional<int> Find(Books& books, const char* kind, const std::string& login)
{
    Rows rows = books.Store.Query("SELECT player FROM logins WHERE kind = ? AND login = ?", kind, login);
    return rows.Next() ? std::optional(rows.Int(0)) : std::nullopt;
}

void Add(Books& books, const char* kind, const std::string& login, int player)
{
    books.Store.Run("INSERT INTO logins (kind, login, player) VALUES (?, ?, ?)", kind, login, player);
}

}

std::string Logins::AddDevice(Books& books, int player)
{
    std::string device = Secret(16);
    for (int place : {8, 13, 18, 23})
        device.insert(place, 1, '-');
    Add(books, Device, Digest(device), player);
    return device;
}

std::optional<int> Logins::FindDevice(Books& books, const std::string& device)
{
    return device.empty() ? std::nullopt : Find(books, Device, Digest(device));
}

bool Logins::IsSocial(const std::string& network)
{
    return std::ranges::find(SocialFields, network) != std::end(SocialFields);
}

std::optional<int> Logins::FindSocial(Books& books, const Form& form)
{
    if (books.SocialIds)
        for (const char* field : SocialFields)
            if (!form[field].empty())
                if (std::optional<int> player = Find(books, field, form[field]))
                    return player;
    return std::nullopt;
}

void Logins::LinkSocial(Books& books, const Form& form, int player)
{
    if (books.SocialIds)
        for (const char* field : SocialFields)
            if (!form[field].empty() && !Find(books, field, form[field]))
                Add(books, field, form[field], player);
}

int Logins::CheckPassword(Books& books, const std::string& email, const std::string& password)
{
    Rows row =
        books.Store.Query("SELECT player, password FROM logins WHERE kind = ? AND login = ?", Email, NameKey(email));
    Require(row.Next(), Http::Error::INTERNAL_PLAYER_NOT_REGISTERED);
    Require(IsPassword(password, row.Text(1)), Http::Error::INTERNAL_INVALID_PASSWORD);
    return row.Int(0);
}

void Logins::SetPassword(Books& books, const std::string& email, const std::string& password, int player)
{
    std::string key = NameKey(email);
    Require(Find(books, Email, key).value_or(player) == player, Http::Error::INTERNAL_EMAIL_ALREADY_EXIST);
    books.Store.Run("DELETE FROM logins WHERE kind = ? AND player = ?", Email, player);
    books.Store.Run("INSERT INTO logins (kind, login, password, player) VALUES (?, ?, ?, ?)", Email, key,
        HashPassword(password), player);
}

}
