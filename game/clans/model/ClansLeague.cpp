#include "game/clans/model/ClansLeague.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/clans/Clan.h"

using namespace engine;

namespace KV
{
ClansLeague::ClansLeague(const Json& settings) : m_leagueType(ClanLeagueType(ExtractOrDefault(settings, "id", 0)))
{
    SetAwards(settings["places"]);
}

void ClansLeague::SetAwards(const Json& places)
{
    m_awards.clear();
    for (const Json& place : places.Items())
        if (place.IsObject())
            m_awards.push_back(GetPrice(place["price"]));
}

void ClansLeague::SetPlacesData(const Json& clans)
{
    m_places.clear();
    for (const Json& clan : clans.Items())
        if (clan.IsObject())
            m_places.push_back(Clan::Create(JsonPrefs(clan)));
}
}
