#pragma once

#include <random>

#include "server/books/GameContent.h"
#include "server/store/Database.h"

namespace server
{

/// What every request works with. One request uses it at a time.
struct Books
{
    const GameContent& Content;
    Database& Store;
    std::mt19937 Random{std::random_device()()};
    int64_t Now = 0;   // Unix seconds, the same during the whole request

    std::string Url;   // where clients reach this server
    std::string Country;
    bool ReadyPlayers = false;   // new players have everything behind them that comes before the first battle
    bool SocialIds = false;   // logins of social networks count, though they carry no proof
};

}
