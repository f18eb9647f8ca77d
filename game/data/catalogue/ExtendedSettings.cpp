/*
 * Sorts the server's flat list into one set for each level and premium state, making the set of
 * level 0 without premium first, so that BaseSettings finds one even for an empty list.
 */
#include "game/data/catalogue/ExtendedSettings.h"

#include "game/data/catalogue/ReadList.h"

using namespace engine;

namespace KV
{
ExtendedSettings::ExtendedSettings(const Json& list)
{
    m_settings[{0, false}] = New<Settings>();
    for (const Ref<SettingServer>& entry : ReadSettings(list))
    {
        Ref<Settings>& cell = m_settings[{entry->Level(), entry->IsVip()}];
        if (!cell)
            cell = New<Settings>();
        cell->Add(entry->Setting(), entry->Value());
        m_levels = std::max(m_levels, entry->Level() + 1);
    }
}

Ref<Settings> ExtendedSettings::GetSpecificSettings(int level, bool isVip) const
{
    auto cell = m_settings.find({level, isVip});
    return cell == m_settings.end() ? nullptr : cell->second;
}
}
