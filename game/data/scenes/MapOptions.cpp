/*
 * Reads the bonus points from a map's options once, in the constructor, and keeps them by id for
 * later lookups. A missing section or list is logged and doesn't throw.
 */
#include "game/interfaces/data/maps/MapOptions.h"

#include "engine/base/Log.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/battle/MapBonusPointSettings.h"

using namespace engine;

namespace KV
{
MapOptions::MapOptions(const JsonPrefs& json)
{
    const Json& points = json.Value("options/BonusDispatcher/bonusPoints");
    // The section is tested first, so that the message names the outermost part that is missing.
    if (!json.Contains("options"))
        Log::Error("There is no 'options' section in parsed data");
    else if (!points.IsList())
        Log::Error("There is no list of bonus points in the map's options");
    for (const Json& point : points.Items())
    {
        auto settings = New<Dustline::MapBonusPointSettings>(point);
        // Add returns false for an id that is already there, which is reported with the repeated
        // entry.
        if (!m_settings.Add(settings->Id, settings))
            Log::Warning("the map's options name a bonus point twice: " + point.Write());
    }
}

Ref<Dustline::MapBonusPointSettings> MapOptions::GetBonusPointSettingsByPointId(int pointID) const
{
    return m_settings.Get(pointID);
}
}
