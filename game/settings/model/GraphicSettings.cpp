/*
 * Lists the fields of one set of picture settings and keeps two levels: the chosen one, which may
 * be Manual, and the last real one, which QualityLevel returns while the choice is Manual.
 */
#include "game/interfaces/settings/GraphicSettings.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void GraphicSettings::Fields(FieldList& fields)
{
    fields("currentLevel", m_currentLevel);
    // Written through SetLevel so that a level read from data also updates m_currentLevel.
    fields(
        "level", [&] { return m_level; }, [&](QualitySettingLevel level) { SetLevel(level); });
    fields("renderDistanceQuality", renderDistanceQuality)("renderDistanceValue", renderDistanceValue);
    fields("textureQuality", textureQuality)("effectsQuality", effectsQuality)("postProc", postProc);
    fields("shadows", shadows)("addObj", addObj)("materialQualityLevel", materialQualityLevel);
}

void GraphicSettings::SetLevel(QualitySettingLevel level)
{
    m_level = level;
    // Level 2 followed by Manual leaves m_currentLevel at 2.
    if (level != QualitySettingLevel::Manual)
        m_currentLevel = level;
}

QualitySettingLevel GraphicSettings::QualityLevel() const
{
    return m_level == QualitySettingLevel::Manual ? m_currentLevel : m_level;
}
}
