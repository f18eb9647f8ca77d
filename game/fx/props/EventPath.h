#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class ClipPlayer;
}

namespace KV
{
/// Switches objects and starts clips when an event of the scene says so.
class EventPath final : public engine::Component
{
public:
    struct AnimObject
    {
        std::string Name;
        engine::Ref<engine::ClipPlayer> ComponentAnimation;
        std::string NameAnimation;

        void Fields(engine::FieldList& fields);
    };

    void EventVideo();

    void Fields(engine::FieldList& fields) override;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_enableObject;
    std::vector<engine::Ref<engine::SceneObject>> m_disableObject;
    std::vector<AnimObject> m_animObjects;
};
}
