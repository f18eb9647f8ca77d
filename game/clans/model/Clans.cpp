#include "game/interfaces/clans/Clans.h"

#include "engine/base/text/Json.h"
#include "game/clans/model/ClansLeague.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
int Clans::TimeLeft() const
{
    return Cut(double(GameData::options->weeklyTournamentEndTime) - GameData::CorrectedCurrentTimeStamp());
}

void Clans::SetAwards(const Json& settings)
{
    m_leaguesCurrent.clear();
    m_leaguesPrevious.clear();
    for (size_t number = 1; number <= settings.Count(); ++number)
    {
        const Json* league = settings.Find(std::to_string(number));
        if (!league || !league->IsObject())
            continue;
        m_leaguesCurrent.push_back(New<ClansLeague>(*league));
        m_leaguesPrevious.push_back(New<ClansLeague>(*league));
    }
}

void Clans::SetLeagueData(const Json& standings)
{
    auto fill = [](const Leagues& leagues, const Json& entries) {
        for (const Json& entry : entries.Items())
        {
            const auto league = GetClansLeagues(leagues, ExtractOrDefault(entry, "leagueId", ClanLeagueType::None));
            if (league && entry["result"].IsList())
                league.As<ClansLeague>()->SetPlacesData(entry["result"]);
        }
    };
    if (!standings.Find("current"))
        return;
    // The options only hold the end of the week in which the game was started.
    int64_t& weekEnd = GameData::options->weeklyTournamentEndTime;
    weekEnd = ExtractOrDefault(standings, "endTime", weekEnd);
    fill(m_leaguesCurrent, standings["current"]);
    fill(m_leaguesPrevious, standings["previous"]);
}

Ref<IUIClansLeague> Clans::GetClansLeagues(const Leagues& list, ClanLeagueType leagueType)
{
    auto found = std::ranges::find(list, leagueType, [](const auto& league) { return league->LeagueType(); });
    return found == list.end() ? nullptr : *found;
}
}
