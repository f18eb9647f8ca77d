/*
 * Turns its object to the main camera in its frame step, and leaves it alone while there is none.
 */
#include "game/fx/distance/LookAtMainCamera.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(LookAtMainCamera)

void LookAtMainCamera::StepFrame()
{
    if (Ref<Camera> camera = Camera::Main())
        Here().LookAt(camera->Here().Position());
}
}
