/*
 * Shakes an object with random offsets that shrink as the time runs out, then puts it back at the
 * local position it had at the start.
 */
#include "game/vehicles/camera/TransformTweener.h"

#include "engine/base/maths/Random.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
namespace
{
Routine Shake(Ref<SceneObject> node, float force, float remaining)
{
    const Vec3 rest = node->LocalPosition();
    while (remaining > 0)
    {
        remaining = std::max(remaining - Time().FrameTime(), 0.f);
        node->SetLocalPosition(Random::Global().InSphere() * force * remaining);
        co_await NextFrame();
    }
    node->SetLocalPosition(rest);
}
}

void TransformTweener::Fields(FieldList& fields) { fields("force", m_force)("timer", m_timer); }

void TransformTweener::Play(Component& owner, Ref<SceneObject> node)
{
    // A second shake would take a displaced position for the rest position and leave the object
    // there.
    if (!m_shake.IsRunning())
        m_shake = owner.RunRoutine(Shake(node, m_force, m_timer));
}
}
