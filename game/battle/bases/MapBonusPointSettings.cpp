/*
 * Builds the settings of a bonus point, either from JSON with a weighted list of buffs or for one
 * given buff.
 */
#include "game/interfaces/battle/MapBonusPointSettings.h"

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

// The single entry leaves no other buff to choose.
MapBonusPointSettings::MapBonusPointSettings(int buffId) : Cd(2.5f), BuffProbabilitys{{buffId, 1}} {}
}
