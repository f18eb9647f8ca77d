/*
 * Copies another camera's position, rotation, field of view and orthographic size to the camera on
 * this object; if there is none, it logs an error and leaves the pose alone.
 */
#include "game/vehicles/camera/EasyCamera.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EasyCamera)

void EasyCamera::Set(const Camera& source)
{
    Ref<Camera> camera = Here().Get<Camera>();
    if (!camera)
        return Log::Error(Here().Name + " doesn't contain Camera component!");
    Here().SetPose(source.Here().Position(), source.Here().Turn());
    camera->FieldOfView = source.FieldOfView;
    camera->OrthographicSize = source.OrthographicSize;
}
}
