#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Keeps the options of one page and makes them work.
class IGameSettingsApplier
{
public:
    virtual ~IGameSettingsApplier() = default;

    virtual void Apply(const engine::ValueList& parameters) = 0;   // those of UISettingChange
    virtual void SaveSettings() = 0;
    virtual void LoadSettings() = 0;
};
}
