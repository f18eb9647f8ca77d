#pragma once

#include "game/core/tools/MaterialQualityLevel.h"
#include "game/interfaces/settings/QualitySettingLevel.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// All that belongs to the quality of the picture: a preset, or what the player has now.
class GraphicSettings
{
public:
    static constexpr const char* KeyField = "level";
    void Fields(engine::FieldList& fields);

    QualitySettingLevel Level() const { return m_level; }   // Manual while the player has changed a part
    void SetLevel(QualitySettingLevel level);
    /// The last preset while the level is Manual.
    QualitySettingLevel QualityLevel() const;

    int renderDistanceQuality = 1;   // place in the table of presets
    int renderDistanceValue = 500;   // metres
    int textureQuality = 1;   // 0 is full resolution, each step halves it
    int effectsQuality = 1;
    int postProc = 1;
    bool shadows = true;
    bool addObj = true;   // loose parts on vehicles
    KV::MaterialQualityLevel materialQualityLevel = KV::MaterialQualityLevel::MobileDefault;

private:
    QualitySettingLevel m_level = QualitySettingLevel::Manual;
    QualitySettingLevel m_currentLevel = QualitySettingLevel::Low;
};
}
