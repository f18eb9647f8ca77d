#pragma once

#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/GraphicSettings.h"
#include "game/interfaces/settings/IGameSettingsApplier.h"
#include "game/settings/model/QualitySystemRequirements.h"

namespace KV
{
class IInput;
class IOptions;

/// The quality of the picture: a preset, whose parts can then be changed one by one.
class GraphicsSettingsApplier : public IGameSettingsApplier
{
public:
    virtual void Fields(engine::FieldList& fields);
    void Init(const engine::Ref<IOptions>& options, const engine::Ref<IInput>& input);

    const GraphicSettings& GraphicsQualitySettings() const { return m_current; }
    QualitySettingLevel GraphicsQuality() const { return m_current.QualityLevel(); }
    const std::vector<GraphicSettings>& GraphicsDefaults() const { return m_presets; }
    bool FullScreen() const;

    void Apply(const engine::ValueList& parameters) override;
    void SetGraphicsQuality(QualitySettingLevel level);
    void SetFullScreen(bool on);

    /// Who changes a part: the player, who thereby leaves the preset, or the settings themselves.
    enum class By
    {
        Player,
        Settings,
    };
    // Each stores its part, announces it, and sets the engine's setting if there is one.
    void SetTextureQuality(int textureLevel, By by);   // 3 is full resolution
    void SetEffects(int level, By by);
    void SetClippingPlanes(int index, By by);   // place in the table of presets
    void SetShadows(bool on, By by);
    void SetPostProc(int level, By by);
    void SetAddObj(bool on, By by);

    void SaveSettings() override;
    void LoadSettings() override;

protected:
    engine::Ref<IOptions> m_options;
    engine::Ref<IInput> m_input;

private:
    void ApplyParts();
    void Announce(GameSettingsParameter part, const engine::Value& value, By by);
    void SetEngineLevel(QualitySettingLevel level);
    const GraphicSettings* PresetOf(QualitySettingLevel level) const;
    std::optional<int> QualityOfDevice() const;
    void ReadStored();

    GraphicSettings m_current;
    std::vector<GraphicSettings> m_presets;
    std::vector<QualitySystemRequirements> m_requirements;
};
}
