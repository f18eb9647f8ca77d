/*
 * Looks up start values by option, and whole sets of them by kind of device. Both searches are
 * linear and return the first match, so a duplicate further on has no effect.
 */
#include "game/settings/model/OptionsParameters.h"

#include "engine/base/Log.h"

using namespace engine;

namespace KV
{
void OptionsParameter::Fields(FieldList& fields)
{
    fields("name", name)("boolValue", boolValue)("floatValue", floatValue)("intValue", intValue);
    fields("sliderMinValue", sliderMinValue);
}

void OptionsParameters::Fields(FieldList& fields)
{
    fields("name", name)("tab", tab)("isMobile", isMobile)("parameters", parameters);
}

int OptionsParameters::GetMinSlider(GameSettingsParameter option) const
{
    // An option that isn't listed has a minimum of 0. A stored 20 stands for 0.2.
    const OptionsParameter* found = Find(option);
    return found ? found->sliderMinValue : 0;
}

const OptionsParameter* OptionsParameters::Find(GameSettingsParameter option) const
{
    // The pointer leads into the vector, so it lasts only until parameters changes.
    auto found = std::ranges::find(parameters, option, &OptionsParameter::name);
    return found == parameters.end() ? nullptr : &*found;
}

const OptionsParameters* DefaultsFor(const std::vector<OptionsParameters>& defaults, bool isMobile)
{
    auto found = std::ranges::find(defaults, isMobile, &OptionsParameters::isMobile);
    if (found != defaults.end())
        return &*found;
    Log::Error(isMobile ? "options: no defaults for touch devices" : "options: no defaults for desktops");
    return nullptr;
}
}
