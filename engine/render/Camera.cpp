/*
 * Converts between scene points and places on the screen, for perspective and orthographic cameras
 * alike. Both directions rest on HalfSize, so a ray through the pixel that ToScreen gives for a
 * point in front of the camera meets that point. Active cameras stand in a live list, from which
 * Main picks.
 */
#include "engine/render/Camera.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Live.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(Camera)

void Camera::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("fov", FieldOfView)("near", Near)("far", Far)("mask", Mask)("orthographicSize", OrthographicSize);
}

void Camera::StepActivate() { Live<Camera>().Add(*this); }

void Camera::StepDeactivate() { Live<Camera>().Remove(*this); }

Ref<Camera> Camera::Main()
{
    Ref<Camera> main;
    for (Camera* camera : Live<Camera>())
        if (camera->OrthographicSize == 0)
            main = camera;
    return main;
}

Vec2 Camera::HalfSize(float depth) const
{
    // At 60 degrees and depth 10 this is 10 * tan(30 degrees), about 5.77 m. The depth counts
    // without its sign, so points behind the camera aren't mirrored.
    float height = OrthographicSize > 0 ? OrthographicSize : std::abs(depth) * std::tan(FieldOfView * toRadians / 2);
    return {height * Screen::Aspect(), height};
}

Vec3 Camera::ToViewport(Vec3 point) const
{
    Vec3 seen = Here().Turn().Inverse() * (point - Here().Position());
    Vec2 half = HalfSize(seen.z);
    if (half.y < 1e-6f)   // the point is at the camera's position
        return {0.5f, 0.5f, seen.z};
    return {0.5f + seen.x / half.x / 2, 0.5f + seen.y / half.y / 2, seen.z};
}

Vec3 Camera::ToScreen(Vec3 point) const
{
    PixelSize size = Screen::Size();
    return ToViewport(point) * Vec3{float(size.width), float(size.height), 1};
}

Ray Camera::RayThrough(Vec2 pixel) const
{
    PixelSize size = Screen::Size();
    // Pixel 0 becomes -1, and the full width or height 1.
    Vec2 side = Vec2{pixel.x / float(size.width), pixel.y / float(size.height)} * 2 - Vec2{1, 1};
    Vec2 half = HalfSize(1);
    Vec3 offset{side.x * half.x, side.y * half.y, 0};
    if (OrthographicSize > 0)
        return {Here().Position() + Here().Turn() * offset, Here().Forward()};
    return {Here().Position(), Normalised(Here().Turn() * (offset + Vec3::Forward))};
}
}
