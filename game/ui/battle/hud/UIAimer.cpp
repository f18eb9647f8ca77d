/*
 * Each frame turns the target's place in the world into a pixel of the camera and moves the
 * element there. Without a target or a camera, from Follow or from the fields, the element stays
 * where it is.
 */
#include "game/ui/battle/hud/UIAimer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UIAimer)

void UIAimer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("rectTransform", m_rectTransform)("target", m_target)("camera", m_camera);
}

void UIAimer::Follow(const Ref<SceneObject>& target, const Ref<Camera>& camera)
{
    m_target = target;
    m_camera = camera;
}

void UIAimer::StepFrame()
{
    if (!m_target || !m_camera)
        return;
    LayoutRect& element = LayoutRect::Of(*m_rectTransform);
    const Vec3 pixel = m_camera->ToScreen(m_target->Position());
    // The anchored position is in canvas units, not pixels.
    element.SetAnchoredPosition(Vec2{pixel.x, pixel.y} * element.TheCanvas()->UnitsPerPixel());
}
}
