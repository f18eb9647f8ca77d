/*
 * Reads one reward from a server entry, falling back to zero or None for what is absent.
 */
#include "game/interfaces/progression/RewardData.h"

#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/progression/RewardType.h"

using namespace engine;

namespace KV
{
RewardData::RewardData(const Json& entry)
    : Id(ExtractOrDefault(entry, "id", 0)),
      RewardDataType(ExtractOrDefault(entry, "type", RewardType::None)),
      CurrencyDataType(ExtractOrDefault(entry, "entity", CurrencyType::None)),
      Value(ExtractOrDefault(entry, "value", 0))
{
    // Only this type carries a "calculated" part, so for other types the two calculated amounts
    // keep their initial values.
    if (RewardDataType != RewardType::LastBattleExtraValue)
        return;
    CalculatedSilver = ExtractOrDefault(entry["calculated"], "silver", 0);
    CalculatedExp = ExtractOrDefault(entry["calculated"], "exp", 0);
}
}
