#pragma once

#include "engine/base/text/Json.h"
#include "game/core/values/Settings.h"

#include <map>

namespace KV
{
/// The parameters of a buff or a consumable for each of its levels, for players with and without premium.
class ExtendedSettings
{
public:
    /// Reads the game server's list of settings; null counts as an empty list. Throws for an unreadable entry.
    explicit ExtendedSettings(const engine::Json& list);

    Settings& BaseSettings() const { return *m_settings.at({0, false}); }   // of level 0 without premium
    int Levels() const { return m_levels; }   // the highest level plus 1
    /// Returns the table's own set, or null when the list has no entry for this level and premium state.
    engine::Ref<Settings> GetSpecificSettings(int level, bool isVip) const;

private:
    std::map<std::pair<int, bool>, engine::Ref<Settings>> m_settings;   // by level and premium
    int m_levels = 1;
};
}
