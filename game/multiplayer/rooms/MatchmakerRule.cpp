/*
 * Turns a JSON object into a matchmaker rule and prints a rule as text. Besides the battle limit
 * and five level chances, a rule gets a table of bot chances, whose JSON keys are put together
 * from the two tables below. An absent key counts as 0.
 */
#include "game/interfaces/multiplayer/MatchmakerRule.h"

#include "engine/base/Format.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/bots/BotBehaviours.h"

using namespace engine;

namespace Matchmaking
{
namespace
{
constexpr std::pair<int, const char*> botChanceKey[] = {{-2, "BeforeLastRoomChance"}, {-1, "LastRoomChance"},
    {0, "NormalRoomChance"}, {1, "NextRoomChance"}, {2, "AfterNextRoomChance"}};

constexpr std::pair<KV::BotBehaviours, const char*> drawnBotTypes[] = {{KV::BotBehaviours::Target, "target"},
    {KV::BotBehaviours::Fighter, "fighter"}, {KV::BotBehaviours::Agressor, "agressor"},
    {KV::BotBehaviours::RotateInPlace, "rotateinplace"}};
}

MatchmakerRule MatchmakerRule::FromDictionary(const Json& dict)
{
    auto read = [&](const std::string& key) { return KV::ExtractOrDefault(dict, key, 0); };
    MatchmakerRule rule{read("battlesLimit"), read("beforeLastRoomChance"), read("lastRoomChance"),
        read("normalRoomChance"), read("nextRoomChance"), read("afterNextRoomChance"), {}};
    // Difference -2 with Target reads "targetBotBeforeLastRoomChance". Each of the five
    // differences gets its entry even when all its chances are 0, and the matchmaker counts on
    // that when it looks one up.
    for (auto [delta, suffix] : botChanceKey)
        for (auto [type, prefix] : drawnBotTypes)
            rule.botTypeChances[delta].Set(type, read(std::string(prefix) + "Bot" + suffix));
    return rule;
}

std::string MatchmakerRule::ToString() const
{
    return Format("battlesLimit={0}, beforeLast={1}, last={2}, normal={3}, next={4}, afterNext={5}", battlesLimit,
        beforeLastChance, lastChance, normalChance, nextChance, afterNextChance);
}
}
