/*
 * Switches two lists of post-processing volumes on or off. SetEnabled passes them to
 * SetLevelsEnabled, which compares the player's option with each level's minimum, and keeps the
 * result for HasActive. A later change of the option counts only from the next SetEnabled call.
 */
#include "game/fx/world/PostProcessingQualityChanger.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/PostVolume.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PostProcessingQualityChanger)

void QualityLevelSettings::Fields(FieldList& fields)
{
    fields("name", name)("minQualityLevel", minQualityLevel)("volume", volume);
}

void PostProcessingQualityChanger::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("m_anyPlatform", m_anyPlatform)("m_pcOnly", m_pcOnly);
}

void PostProcessingQualityChanger::StepCreate()
{
    auto hasNoVolume = [](const QualityLevelSettings& level) { return !level.volume; };
    // SetLevelsEnabled uses each volume without a test, so entries without one must go. The sum
    // makes sure that both lists are cleaned, where || could stop after the first.
    if (std::erase_if(m_anyPlatform, hasNoVolume) + std::erase_if(m_pcOnly, hasNoVolume) > 0)
        Log::Error("A post-processing level has no volume", this);
}

void PostProcessingQualityChanger::SetEnabled(bool flag)
{
    // When flag is false the first call returns false, so the desktop list is switched off as
    // well, except on mobile devices.
    m_hasActive = SetLevelsEnabled(m_anyPlatform, flag) || (!m_input->IsMobile() && SetLevelsEnabled(m_pcOnly, flag));
}

bool PostProcessingQualityChanger::SetLevelsEnabled(
    const std::vector<QualityLevelSettings>& levels, bool isEnabled) const
{
    bool isAnyOn = false;
    for (const QualityLevelSettings& level : levels)
    {
        bool isOn = isEnabled && m_options->PostProc() >= int(level.minQualityLevel);
        level.volume->Here().SetActive(isOn);
        isAnyOn |= isOn;
    }
    return isAnyOn;
}
}
