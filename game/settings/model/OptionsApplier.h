#pragma once

#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/settings/model/SettingsApplier.h"

namespace KV
{
/// The appliers of single options, by option.
struct OptionsApplier
{
    void Init();

    std::map<GameSettingsParameter, std::unique_ptr<SettingsApplier>> appliers;
};
}
