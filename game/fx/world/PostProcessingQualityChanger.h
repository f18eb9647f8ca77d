#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/fx/IPostProcessing.h"
#include "game/interfaces/settings/QualitySettingLevel.h"

namespace engine
{
class PostVolume;
}

namespace KV
{
class IInput;
class IOptions;

/// A volume, and the lowest value of the post-processing option that allows it.
struct QualityLevelSettings
{
    std::string name;
    QualitySettingLevel minQualityLevel = QualitySettingLevel::Low;
    engine::Ref<engine::PostVolume> volume;

    void Fields(engine::FieldList& fields);
};

/// Switches post-processing volumes by the player's option and the kind of device.
class PostProcessingQualityChanger : public engine::Component, public virtual IPostProcessing
{
public:
    /// The desktop-only volumes are switched only when no volume for all platforms is on.
    void SetEnabled(bool flag) override;
    bool HasActive() const override { return m_hasActive; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

protected:
    std::vector<QualityLevelSettings> m_anyPlatform;
    std::vector<QualityLevelSettings> m_pcOnly;

private:
    /// Returns whether any was switched on.
    bool SetLevelsEnabled(const std::vector<QualityLevelSettings>& levels, bool isEnabled) const;

    bool m_hasActive = false;
    engine::Injected<IOptions> m_options;
    engine::Injected<IInput> m_input;
};
}
