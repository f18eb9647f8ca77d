#pragma once

#include "game/core/values/Clamper.h"
#include "game/interfaces/settings/GameSettingsParameter.h"

namespace engine
{
class FieldList;
class MixerGroup;
}

namespace KV
{
/// Applies a volume option to the mixer groups whose volumeName is the option's name.
struct MixerSetting
{
    static constexpr const char* KeyField = "parameter";
    void Fields(engine::FieldList& fields);

    /// From 0 to 1.
    void Set(float volume) const;

    std::string name;
    GameSettingsParameter parameter = GameSettingsParameter::None;
    std::vector<engine::Ref<engine::MixerGroup>> mixers;   // any one group of each tree
    Clamper decibelsConstraint{-40, 0, 0};
};
}
