/*
 * Hangs an arrow over a vehicle, turns it to a goal and animates it as the goal leaves or enters
 * the view. Create makes it inactive; a lesson then calls SwitchOn, and PointAt each frame. Before
 * Create both do nothing.
 */
#include "game/progression/lessons/DirectionArrow.h"

#include "engine/render/Camera.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
void DirectionArrow::Create(Services& services, const Ref<Template>& made, SceneObject& vehicle)
{
    constexpr Vec3 aboveVehicle{0, 2, 0};
    m_object = services.Create(made, {.parent = vehicle});
    m_object->SetLocalPosition(aboveVehicle);
    m_object->SetActive(false);
}

void DirectionArrow::SwitchOn(bool on)
{
    if (m_object)
        m_object->SetActive(on);
}

void DirectionArrow::PointAt(Vec3 goal)
{
    Ref<Camera> camera = Camera::Main();
    if (!m_object || !camera)
        return;
    const Vec3 seen = camera->ToViewport(goal);
    const bool isOutOfSight = seen.x <= 0 || seen.x >= 1 || seen.y <= 0 || seen.y >= 1 || seen.z <= 0;
    // Plays a clip only on a change: with y and z in view, x going from 0.9 to 1.2 starts the
    // appear clip, and staying at 1.2 starts none.
    if (std::exchange(m_isShown, isOutOfSight) != isOutOfSight)
        m_object->GetBelow<ClipPlayer>(Inactive::Include)
            ->Play(isOutOfSight ? "tutor_direction_arrow_appear" : "tutor_direction_arrow_flee");
    m_object->LookAt(goal);
}
}
