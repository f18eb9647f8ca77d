/*
 * Turns a volume option into decibels and sets it on each mixer group given, skipping empty
 * entries.
 */
#include "game/fx/sounds/MixerSetting.h"

#include "engine/audio/MixerGroup.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void MixerSetting::Fields(FieldList& fields)
{
    fields("name", name)("parameter", parameter)("mixers", mixers)("decibelsConstraint", decibelsConstraint);
}

void MixerSetting::Set(float volume) const
{
    float least = decibelsConstraint.Min(), most = decibelsConstraint.Max();
    // A natural logarithm: 1 gives 0 decibels and 0.5 about -6.9. Zero has no logarithm, so it
    // takes the minimum.
    float decibels = volume > 0 ? 10 * std::log(volume) : least;
    for (const Ref<MixerGroup>& mixer : mixers)
        if (mixer)
            mixer->SetVolume(NameOf(parameter), std::clamp(decibels, least, most));
}
}
