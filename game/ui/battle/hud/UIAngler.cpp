/*
 * Turns m_rect about its z axis each frame to show the direction of the target relative to the
 * main camera's view. Heights don't count, as both directions are laid on the horizontal plane
 * first.
 */
#include "game/ui/battle/hud/UIAngler.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UIAngler)

void UIAngler::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("rect", m_rect)("target3D", m_target3D);
}

void UIAngler::StepFrame()
{
    Ref<Camera> camera = Camera::Main();
    if (!m_target3D || !camera)
        return;
    const Vec3 toTarget = m_target3D->Position() - camera->Here().Position();
    const float bearing =
        SignedAngle(OnPlane(camera->Here().Forward(), Vec3::Up), OnPlane(toTarget, Vec3::Up), Vec3::Up);
    // The sign is turned, and a bearing of -180 gives -180 just as 180 does, so straight behind
    // has one value.
    m_angle = bearing <= -180 ? -360 - bearing : -bearing;
    const Vec3 angles = m_rect->LocalAngles();
    m_rect->SetLocalAngles({angles.x, angles.y, m_angle});
}
}
