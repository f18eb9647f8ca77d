#pragma once

#include <random>

#include "server/Throttle.h"
#include "server/books/Calendar.h"
#include "server/books/GameContent.h"
#include "server/pages/PageTickets.h"
#include "server/store/Database.h"

namespace server
{

/// The database, content and settings that requests work with. One request uses them at a time.
struct Books
{
    const GameContent& Content;
    Database& Store;
    std::mt19937 Random{std::random_device()()};
    int64_t Now = 0;   // Unix seconds, the same during the whole request
    server::Calendar Calendar{0};
    int64_t WeekEnd = 0;   // of the running week; never over during a request

    std::string Mark;   // a number that tells this server's cookies from those of others; anybody may know and use it
    std::string Url;   // where clients reach this server
    std::string Country;
    bool ReadyPlayers = false;   // new players start with licence, name and tutorials done
    bool SocialIds = false;   // logins of social networks count, though they carry no proof
    bool TestReceipts = false;   // receipts of the test store count, though they carry no proof

    Throttle PasswordsOfAccount{10, Hour / 4};   // attempts, by e-mail address
    Throttle PasswordsOfPlayer{20, Hour / 4};   // attempts and registrations, by the player who asks
    Throttle PlayersOfHost{30, Hour};   // new players; localhost is exempt
    Throttle ChatLines{60, 60};   // by player

    PageTickets Tickets;
};

}
