#include "server/players/Pictures.h"

#include <openssl/evp.h>

#include "server/Refusal.h"

namespace server
{

namespace
{

std::string Decode(const std::string& base64)
{
    std::string data(base64.size() / 4 * 3, '\0');
    int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(data.data()),
        reinterpret_cast<const unsigned char*>(base64.data()), int(base64.size()));
    Require(length >= 0);
    data.resize(length - (base64.ends_with("==") ? 2 : base64.ends_with("=") ? 1 : 0));
    return data;
}

}

int Pictures::Add(Books& books, int player, const std::string& base64)
{
    std::string picture = Decode(base64);
    Require(!TypeOf(picture).empty());
    books.Store.Run("INSERT INTO pictures (player, data) VALUES (?, ?)", player, picture);
    return int(books.Store.LastId());
}

std::optional<std::string> Pictures::Find(Books& books, const std::string& number)
{
    Rows row = books.Store.Query("SELECT data FROM pictures WHERE id = ?", number);
    return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

std::string Pictures::TypeOf(const std::string& picture)
{
    return picture.starts_with("\x89PNG\r\n") ? "image/png" : picture.starts_with("\xFF\xD8\xFF") ? "image/jpeg" : "";
}

}
