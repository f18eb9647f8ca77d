#pragma once

#include "game/interfaces/bots/BotRoles.h"

#include <array>
#include <map>
#include <vector>

namespace KV
{
/// Hands out the roles of a battle's bots. Each team's bots get those of the cycle in the order in which they ask, and
/// keep them.
class BotRoleCycle
{
public:
    BotRoleCycle() = default;
    explicit BotRoleCycle(std::vector<BotRoles> cycle) : m_cycle(std::move(cycle)) {}

    BotRoles RoleOf(int botId, int team)
    {
        if (m_cycle.empty())
            return BotRoles::Extravagant;   // needs neither a base nor a team
        const auto [role, isNew] = m_roles.try_emplace(botId);
        if (isNew)
            role->second = m_cycle[m_handedOut[team != 0]++ % m_cycle.size()];
        return role->second;
    }

private:
    std::vector<BotRoles> m_cycle;
    std::array<size_t, 2> m_handedOut = {};   // by team
    std::map<int, BotRoles> m_roles;   // by the bot's id
};
}
