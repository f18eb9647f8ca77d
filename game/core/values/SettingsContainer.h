#pragma once

#include "engine/scene/Component.h"
#include "game/core/values/Settings.h"

namespace KV
{
/// Holds the parameters of a battle vehicle or of its hit points.
class SettingsContainer : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { m_settings->Init(false); }

    engine::Ref<Settings> GetSettings() const { return m_settings; }
    /// Stores the given set itself.
    void ShareSettings(engine::Ref<Settings> settings) { m_settings = settings; }
    /// Stores a copy.
    void SetSettings(const Settings& settings) { m_settings = settings.Clone(); }
    engine::Ref<Clamper> GetSetting(Setting name) const { return m_settings->Get(name, true, false); }
    void SetSetting(Setting name, const engine::Ref<Clamper>& value) { m_settings->Set(name, value, true, true); }

private:
    engine::Ref<Settings> m_settings = engine::New<Settings>();
};
}
