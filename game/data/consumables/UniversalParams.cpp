/*
 * Packs the first three integers, in the order item, slot, count, into JSON.
 */
#include "game/interfaces/data/UniversalParams.h"

#include "engine/base/text/Json.h"

using namespace engine;

namespace KV
{
Json UniversalParams::ToConsumableJson() const
{
    return Json::Object({{"consumableId", Get<int>(0)}, {"slotId", Get<int>(1)}, {"count", Get<int>(2)}});
}
}
