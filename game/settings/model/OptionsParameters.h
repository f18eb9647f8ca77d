#pragma once

#include "engine/resources/Fields.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"

namespace KV
{
/// The start value of one option, in the field that fits its type.
struct OptionsParameter
{
    static constexpr const char* KeyField = "name";
    void Fields(engine::FieldList& fields);

    GameSettingsParameter name = GameSettingsParameter::None;
    bool boolValue = false;
    float floatValue = 0.5f;
    int intValue = 1;
    int sliderMinValue = 0;   // in hundredths
};

/// Start values for touch devices, or for all others.
struct OptionsParameters
{
    void Fields(engine::FieldList& fields);
    /// An option that is missing gives false or 0.
    template<class T> T Get(GameSettingsParameter option) const
    {
        const OptionsParameter* found = Find(option);
        if constexpr (std::is_same_v<T, bool>)
            return found && found->boolValue;
        else if constexpr (std::is_same_v<T, int>)
            return found ? found->intValue : 0;
        else
            return found ? found->floatValue : 0;
    }
    int GetMinSlider(GameSettingsParameter option) const;

    std::string name = "new_defaults";
    SettingsTab tab = SettingsTab::Main;
    bool isMobile = false;
    std::vector<OptionsParameter> parameters;

private:
    const OptionsParameter* Find(GameSettingsParameter option) const;
};

/// Returns the defaults for this kind of device. Logs an error and returns null when they are missing.
const OptionsParameters* DefaultsFor(const std::vector<OptionsParameters>& defaults, bool isMobile);
}
