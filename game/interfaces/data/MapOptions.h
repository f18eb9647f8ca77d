#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"

namespace KV::Dustline
{
class MapBonusPointSettings;
}

namespace KV
{
class JsonPrefs;

/// What the game server sets on the map of one battle: its bonus points.
class MapOptions final : public engine::Object
{
public:
    explicit MapOptions(const JsonPrefs& json);

    engine::Ref<Dustline::MapBonusPointSettings> GetBonusPointSettingsByPointId(int pointID) const;   // or none

private:
    engine::OrderedMap<int, engine::Ref<Dustline::MapBonusPointSettings>> m_settings;
};
}
