#pragma once

#include "game/interfaces/clans/IUIClans.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class ClanLeagueType : int;

/// The leagues of the clan tournament. Their awards come with the options, the standings with answers.
class Clans final : public engine::Object, public virtual IUIClans
{
public:
    using Leagues = std::vector<engine::Ref<IUIClansLeague>>;

    const Leagues& LeaguesCurrent() const override { return m_leaguesCurrent; }
    const Leagues& LeaguesPrevious() const override { return m_leaguesPrevious; }
    int TimeLeft() const override;

    void SetAwards(const engine::Json& settings);
    void SetLeagueData(const engine::Json& standings);
    static engine::Ref<IUIClansLeague> GetClansLeagues(const Leagues& list, ClanLeagueType leagueType);   // or none

private:
    Leagues m_leaguesCurrent;
    Leagues m_leaguesPrevious;
};
}
