#include "server/players/Logins.h"

#include "server/http/Digest.h"

namespace server
{

namespace
{

constexpr const char* Device = "device";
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

}
