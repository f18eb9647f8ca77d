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

/// A new clan begins in the lowest league.
void Enter(Books& books, int clan);
void AddScore(Books& books, int clan, int64_t score);
/// All zeros for a clan that has ended.
Place PlaceOf(Books& books, int clan);
/// What each member of the clan at this place wins.
Amount PrizeOf(const Books& books, int league, int place);
/// Whether more than one clan had scored when the last week ended. Else there were neither prizes nor new leagues.
bool WereContested(Books& books);
/// What each member of the clan won when the last week ended.
Amount LastPrizeOf(Books& books, int clan);

/// This week's and last week's leagues, as the client reads them: the best clans of each.
engine::Json Standings(Books& books);

}

}
