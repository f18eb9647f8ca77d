#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV::Dustline
{
class MapBonusPointSettings;
}

namespace KV
{
class JsonPrefs;

/// The settings of a map's bonus points, from the game server's answer to a battle's start.
class MapOptions final : public engine::Object
{
public:
    explicit MapOptions(const JsonPrefs& json);

    /// Returns null for an unknown id.
    engine::Ref<Dustline::MapBonusPointSettings> GetBonusPointSettingsByPointId(int pointID) const;

private:
    engine::OrderedMap<int, engine::Ref<Dustline::MapBonusPointSettings>> m_settings;
};
}
