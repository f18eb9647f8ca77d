#pragma once

#include "engine/scene/Component.h"
#include "game/fx/world/QualityNameAttribute.h"
#include "game/interfaces/multiplayer/EventId.h"

namespace KV
{
class EventInfo;

/// An object and the quality levels at which it is shown.
struct ObjectForQualityCutting
{
    static constexpr int MAX_QUALITY = 3;

    engine::Ref<engine::SceneObject> targetObject;
    Attributed<int, QualityNameAttribute> minQuality = 0;
    Attributed<int, QualityNameAttribute> maxQuality = MAX_QUALITY;

    void Fields(engine::FieldList& fields);
};

/// Shows each of its objects within a range of quality levels.
class QualityCutter2 final : public engine::Component
{
public:
    void CheckAndRepaintAll();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    void OnQualityLevelChanged(EventId, const EventInfo&) { CheckAndRepaintAll(); }

    std::vector<ObjectForQualityCutting> m_objectsForQualityCheck;
};
}
