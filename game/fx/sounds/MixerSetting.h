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
/// Makes a volume option heard. The groups that follow it have its name for their volume.
struct MixerSetting
{
    static constexpr const char* KeyField = "parameter";
    void Fields(engine::FieldList& fields);

    /// From 0 to 1.
    void Set(float volume) const;

    GameSettingsParameter parameter = GameSettingsParameter::None;
    engine::Ref<engine::MixerGroup> mixer;   // any of the tree
    Clamper decibelsConstraint{-40, 0, 0};
};
}
