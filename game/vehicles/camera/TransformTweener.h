#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Shakes an object about its parent's origin.
class TransformTweener
{
public:
    /// Runs as a routine of the owner. A shake during a shake is ignored.
    void Play(engine::Component& owner, engine::Ref<engine::SceneObject> node);

    void Fields(engine::FieldList& fields);

private:
    float m_force = 0.3f;   // the amplitude at one second of remaining time
    float m_timer = 0.1f;   // seconds
    engine::Run m_shake;
};
}
