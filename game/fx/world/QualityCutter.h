#pragma once

#include "engine/scene/Component.h"
#include "game/fx/world/QualityNameAttribute.h"
#include "game/interfaces/multiplayer/EventId.h"

namespace KV
{
class EventInfo;

/// Switches objects by the one of its settings that suits the quality level.
class QualityCutter final : public engine::Component
{
public:
    struct QualityCutterSetting
    {
        Attributed<int, QualityNameAttribute> qualityLevel = 0;
        std::vector<engine::Ref<engine::SceneObject>> objectsToEnable;
        std::vector<engine::Ref<engine::SceneObject>> objectsToDisable;

        void Fields(engine::FieldList& fields);
    };

    void Refresh();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override { Refresh(); }
    void StepDestroy() override;

private:
    /// Returns the setting with the highest level not above the current one. The first entry is only the fallback.
    const QualityCutterSetting& FindCurrentSetting() const;
    void OnQualityLevelChanged(EventId, const EventInfo&) { Refresh(); }

    std::vector<QualityCutterSetting> m_settings;
};
}
