#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/multiplayer/EventId.h"

namespace KV
{
class EventInfo;

/// Sets the shadow distance of its scene for one quality level.
class ShadowDistance final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OnQualityLevelChanged(EventId, const EventInfo&) { UpdateShadowDistance(); }
    void UpdateShadowDistance();

    std::string m_qualityName;
    float m_shadowDistance = 0;
    bool m_restoreOnDestroy = false;
    std::optional<float> m_oldDistance;
};

/// Sets the shadow distance for as long as it exists.
class ShadowDistanceSwitcher final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    float m_shadowDistance = 400;
    float m_storedShadowDistance = 0;
};
}
