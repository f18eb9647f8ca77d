/*
 * Holds what a group of points may spawn and how often, and draws a buff at random by weight.
 */
#include "game/interfaces/battle/MapBonusPointSettings.h"

#include "engine/base/maths/Random.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV::Dustline
{
MapBonusPointSettings::MapBonusPointSettings(const Json& json)
    : Id(ExtractOrDefault(json, "id", -1)),
      Cd(ExtractOrDefault(json, "refresh", -1.f))
{
    for (const Json& buff : json["buffs"].Items())
        BuffProbabilitys.push_back({ExtractOrDefault(buff, "buffId", 0), ExtractOrDefault(buff, "weight", 0)});
}

MapBonusPointSettings::MapBonusPointSettings(int buffId) : Cd(2.5f), BuffProbabilitys{{buffId, 1}} {}

std::optional<int> MapBonusPointSettings::DrawBuff() const
{
    int total = 0;
    for (const BuffGenerateProbability& buff : BuffProbabilitys)
        total += buff.Weight;
    // With weights 1 and 3 the total is 4. A drawn 2 becomes 1 after the first buff and -2 after
    // the second, which is chosen. A weight of 0 is never chosen, and an empty list gives nothing.
    int drawn = Random::Global().Range(0, total);
    for (const BuffGenerateProbability& buff : BuffProbabilitys)
        if ((drawn -= buff.Weight) < 0)
            return buff.BuffId;
    return std::nullopt;
}
}
