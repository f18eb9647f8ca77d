/*
 * Collects what the scene adds to one camera's picture and tests what that camera can see.
 * Building a view calls the live listeners at once, and they can already use its tests.
 */
#include "engine/render/CameraView.h"

#include "engine/render/Camera.h"
#include "engine/render/Live.h"
#include "engine/scene/World.h"

namespace engine
{
CameraView::CameraView(const Camera& camera, float aspect) : m_camera(camera), m_aspect(aspect)
{
    for (ViewListener* listener : Live<ViewListener>())
        if (!listener->IsDying())
            World::Guard("preparing a picture failed", listener, [&] { listener->BeforeDrawing(*this); });
}

Vec3 CameraView::Eye() const { return m_camera.Here().Position(); }

bool CameraView::Sees(Vec3 centre, float radius) const
{
    Vec3 seen = m_camera.Here().DirectionToLocal(centre - Eye());
    if (seen.z < m_camera.Near - radius || seen.z > m_camera.Far + radius)
        return false;

    float flatSize = m_camera.OrthographicSize;
    float slope = flatSize > 0 ? 0 : std::tan(m_camera.FieldOfView * toRadians / 2);
    auto isWithin = [&](float side, float stretch) {
        // Compares with the distance to the slanted side plane, but saves the division. With slope
        // and stretch 1 at depth 10, a sphere of radius 1 is seen at side 11, as 1 <= 1.41, but
        // not at 12.
        return std::abs(side) - (flatSize + seen.z * slope) * stretch <= radius * std::hypot(1.f, slope * stretch);
    };
    return isWithin(seen.x, m_aspect) && isWithin(seen.y, 1);
}

void ViewListener::StepActivate() { Live<ViewListener>().Add(*this); }
void ViewListener::StepDeactivate() { Live<ViewListener>().Remove(*this); }

MeshPose PoseOf(const SceneObject& object) { return {object.Position(), object.Turn(), object.WorldScale()}; }
}
