#include "game/fx/sounds/MixerSetting.h"

#include "engine/audio/MixerGroup.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void MixerSetting::Fields(FieldList& fields)
{
    fields("parameter", parameter)("mixer", mixer)("decibelsConstraint", decibelsConstraint);
}

void MixerSetting::Set(float volume) const
{
    if (!mixer)
        return;
    float least = decibelsConstraint.Min(), most = decibelsConstraint.Max();
    float decibels = volume > 0 ? 10 * std::log(volume) : least;
    mixer->SetVolume(NameOf(parameter), std::clamp(decibels, least, most));
}
}
