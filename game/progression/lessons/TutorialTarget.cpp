/*
 * Makes a scene object known to the tutorial and lets it be shown, hidden or completed. StepStart
 * adds it to the battle tutorial if there is one, then may hide it. Complete hides it only if
 * m_disableOnComplete is set.
 */
#include "game/progression/lessons/TutorialTarget.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TutorialTarget)

void TutorialTarget::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("id", m_id)("root", m_root)("disableOnStart", m_disableOnStart)("disableOnComplete", m_disableOnComplete);
}

void TutorialTarget::StepStart()
{
    if (m_battleTutorial)
        m_battleTutorial->AddTutorialTarget(*this);
    if (m_disableOnStart)
        SetActive(false);
}

Ref<SceneObject> TutorialTarget::Root() const { return m_root ? m_root : Ref<SceneObject>(Here()); }
Vec3 TutorialTarget::Position() const { return Here().Position(); }
void TutorialTarget::SetActive(bool active) { Here().SetActive(active); }

void TutorialTarget::DrawGizmos(Gizmos& gizmos) const
{
    constexpr Vec3 size{3, 10, 3};
    gizmos.Color = {0, 1, 1};
    // Raised by half its height, 5 of 10, so that the box stands on the position instead of being
    // centred on it.
    gizmos.Box(Bounds::Around(Position() + Vec3::Up * (size.y / 2), size));
}

void TutorialTarget::Complete()
{
    if (m_disableOnComplete)
        SetActive(false);
}
}
