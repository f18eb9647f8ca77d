#pragma once

#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"

namespace KV
{
/// One parameter value that the game server gives for a level and for players with or without premium.
class SettingServer final : public engine::Object
{
public:
    explicit SettingServer(
        KV::Setting setting = KV::Setting::None, int level = 0, bool isVip = false, const Clamper& value = {})
        : m_setting(setting),
          m_level(level),
          m_isVip(isVip),
          m_value(engine::New<Clamper>(value))
    {
    }
    /// Reads { "setting", "level", "isVip", "value" }. Logs an error and returns null without "setting".
    static engine::Ref<SettingServer> From(const engine::Json& dictionary);

    KV::Setting Setting() const { return m_setting; }
    int Level() const { return m_level; }
    bool IsVip() const { return m_isVip; }
    engine::Ref<Clamper> Value() const { return m_value; }

private:
    KV::Setting m_setting;
    int m_level;
    bool m_isVip;
    engine::Ref<Clamper> m_value;
};
}
