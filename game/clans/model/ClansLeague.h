#pragma once

#include "game/interfaces/clans/ClanLeagueType.h"
#include "game/interfaces/clans/IUIClansLeague.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A league of the clan tournament: the award of each place, and the clans in the order of their standing.
class ClansLeague final : public engine::Object, public virtual IUIClansLeague
{
public:
    ClansLeague() = default;
    explicit ClansLeague(const engine::Json& settings);

    void SetAwards(const engine::Json& places);
    void SetPlacesData(const engine::Json& clans);

    ClanLeagueType LeagueType() const override { return m_leagueType; }
    std::string Name() const override { return "UI_League_" + std::to_string(int(m_leagueType)); }
    const std::vector<engine::Ref<CurrencyValue>>& Awards() const override { return m_awards; }
    const std::vector<engine::Ref<IUIClan>>& Places() const override { return m_places; }

private:
    ClanLeagueType m_leagueType = ClanLeagueType::None;
    std::vector<engine::Ref<CurrencyValue>> m_awards;
    std::vector<engine::Ref<IUIClan>> m_places;
};
}
