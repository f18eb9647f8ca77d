/*
 * Builds one map record from a JSON entry, and throws std::invalid_argument with the entry's text
 * when the id, the level or the boolean isEnabled cannot be read.
 */
#include "game/interfaces/data/maps/VNMapInfo.h"

#include "engine/base/Format.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/maps/MapId.h"

using namespace engine;

namespace KV
{
VNMapInfo::VNMapInfo(const Json& entry)
{
    int number = 0;
    if (!Extract(entry, "mapId", number, true) || !Extract(entry, "mapLevel", level, true) ||
        !entry["isEnabled"].IsBool())
        throw std::invalid_argument(Format("a map lacks its id, level or state: {0}", entry.Write()));
    id = MapId(number);
    enabled = entry["isEnabled"].Bool();
}
}
