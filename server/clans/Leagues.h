#pragma once

#include "server/Books.h"

namespace server
{

/// The clans' weekly tournament. A clan's score is that of its members together.
namespace Leagues
{

constexpr int Highest = 1;
constexpr int Lowest = 4;

struct Place
{
    int Clan = 0;
    int Number = 0;   // from 1
    int Score = 0;
};

/// All clans of a league, best first.
std::vector<Place> PlacesOf(Books& books, int league);
/// What each member of the clan at this place wins.
Amount PrizeOf(const Books& books, int league, int place);

/// This week's and last week's leagues, as the client reads them.
engine::Json Standings(Books& books);

}

}
