#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

namespace engine
{
class Json;
}

namespace KV
{
enum class BotBehaviours : int;
}

namespace Matchmaking
{
/// Whom players with fewer than `battlesLimit` battles meet. The chances are weights of rooms below, at and above the
/// own group.
struct MatchmakerRule
{
    int battlesLimit = 0;
    int beforeLastChance = 0;
    int lastChance = 0;
    int normalChance = 0;
    int nextChance = 0;
    int afterNextChance = 0;
    engine::OrderedMap<int, engine::OrderedMap<KV::BotBehaviours, int>> botTypeChances;   // by -2 to 2

    static MatchmakerRule FromDictionary(const engine::Json& dict);
    std::string ToString() const;
};
}
