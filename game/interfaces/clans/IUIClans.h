#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUIClansLeague;

/// The clan tournament: this week's leagues and last week's.
class IUIClans
{
public:
    virtual ~IUIClans() = default;

    virtual const std::vector<engine::Ref<IUIClansLeague>>& LeaguesCurrent() const = 0;
    virtual const std::vector<engine::Ref<IUIClansLeague>>& LeaguesPrevious() const = 0;
    virtual int TimeLeft() const = 0;   // s, negative once the week is over
};
}
