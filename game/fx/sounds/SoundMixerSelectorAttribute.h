#pragma once

#include "game/core/values/Attributed.h"
#include "game/interfaces/fx/SoundMixer.h"

namespace KV
{
/// Marks a field that holds sound ids, and lists the groups whose sounds suit it.
template<SoundMixer... Groups> struct SoundMixerSelectorAttribute
{
    static constexpr std::array<int, sizeof...(Groups)> Mixers{int(Groups)...};
};
}
