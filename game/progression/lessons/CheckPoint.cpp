/*
 * Marks a spot that can be shown, tested against a position and hidden again. CheckPointsLesson
 * shows it, polls Check each frame, hides it and then calls Apply for the effect. SetActive raises
 * CheckPointDisabledEvent on the way to hidden.
 */
#include "game/progression/lessons/CheckPoint.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CheckPoint)

void CheckPoint::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("id", m_id)("radius", m_radius)("effect", m_effect)("effectPivot", m_effectPivot);
}

// Hides the object directly and not through SetActive, so the start raises no
// CheckPointDisabledEvent.
void CheckPoint::StepStart() { Here().SetActive(false); }

Ref<SceneObject> CheckPoint::Transform() const { return Here(); }
Vec3 CheckPoint::Position() const { return Here().Position(); }
// The test is strict: with radius 5, a distance of 4.9 passes and 5 does not.
bool CheckPoint::Check(Vec3 position) const { return Length(position - Position()) < m_radius; }

void CheckPoint::SetActive(bool active)
{
    if (active == Here().IsActive())
        return;
    if (!active)
        CheckPointDisabledEvent();
    Here().SetActive(active);
}

void CheckPoint::DrawGizmos(Gizmos& gizmos) const
{
    gizmos.Color = {1, 0, 1};
    gizmos.Sphere(Position(), m_radius);
}

void CheckPoint::Apply()
{
    const SceneObject& pivot = m_effectPivot ? *m_effectPivot : Here();
    if (m_effect >= 0)
        m_effects->Play(m_effect, pivot.Position(), pivot.Turn()).Then(this, [](const Ref<SceneObject>&) {});
}
}
