#include "game/bots/population/BotIdentity.h"

#include "game/interfaces/bots/IBotDispatcher.h"

using namespace engine;

namespace KV
{
std::optional<BotIdentity> BotIdentity::FromValues(const ValueList& values)
{
    constexpr int largestNumber = 1'000'000;   // ids and lives are counted on from these values

    BotIdentity bot;
    int behaviour = 0;
    size_t next = 0;
    auto read = [&]<class T>(T& field) {
        if (next == values.size() || !values[next].Is<T>())
            return false;
        field = values[next++].As<T>();
        return true;
    };
    bool isComplete = read(bot.id) && read(bot.name) && read(bot.level) && read(bot.innerId) && read(bot.country) &&
        read(bot.clanId) && read(bot.clanName) && read(behaviour) && read(bot.allowedRespawns);
    if (!isComplete || !IBotDispatcher::IsBotId(bot.id) || std::max(bot.id, bot.allowedRespawns) > largestNumber)
        return std::nullopt;
    bot.behaviour = BotBehaviours(behaviour);
    return bot;
}
}
