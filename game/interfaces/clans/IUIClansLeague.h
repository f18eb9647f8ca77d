/*
 * Ties a league's clans to its prizes by place. IUIClans keeps separate lists of leagues for this
 * week and last week.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;
class IUIClan;
enum class ClanLeagueType : int;

/// A league of the clan tournament.
class IUIClansLeague
{
public:
    virtual ~IUIClansLeague() = default;

    virtual ClanLeagueType LeagueType() const = 0;
    virtual std::string Name() const = 0;
    virtual const std::vector<engine::Ref<CurrencyValue>>& Awards() const = 0;   // by place
    virtual const std::vector<engine::Ref<IUIClan>>& Places() const = 0;
};
}
