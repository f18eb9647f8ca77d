#pragma once

#include "engine/base/Value.h"
#include "game/interfaces/bots/BotBehaviours.h"

namespace KV
{
/// The values that a bot's player object is created with, on every client.
struct BotIdentity
{
    int id = 0;
    std::string name;
    int level = 1;
    int innerId = 0;
    std::string country;
    int clanId = -1;
    std::string clanName;
    BotBehaviours behaviour = BotBehaviours::Target;
    int allowedRespawns = 0;

    engine::ValueList ToValues() const
    {
        return {id, name, level, innerId, country, clanId, clanName, int(behaviour), allowedRespawns};
    }
    /// None when a value is missing or of the wrong type, or when the id is no bot's.
    static std::optional<BotIdentity> FromValues(const engine::ValueList& values);
};
}
