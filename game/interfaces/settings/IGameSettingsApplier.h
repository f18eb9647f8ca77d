#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Stores the options of one settings page and applies them.
class IGameSettingsApplier
{
public:
    virtual ~IGameSettingsApplier() = default;

    virtual void Apply(const engine::ValueList& parameters) = 0;   // those of UISettingChange
    virtual void SaveSettings() = 0;
    virtual void LoadSettings() = 0;
};
}
