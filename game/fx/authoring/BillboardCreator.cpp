/*
 * Points an orthographic camera on its own scene object at a target mesh, fits the view to the
 * mesh's bounds and captures one image.
 */
#include "game/fx/authoring/BillboardCreator.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BillboardCreator)

void BillboardCreator::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("objectToRender", objectToRender)("imageWidth", imageWidth)("imageHeight", imageHeight);
    fields("atlasSize", atlasSize)("grab", grab);
}

void BillboardCreator::StepStart()
{
    if (!objectToRender || !objectToRender->Get<DrawnMesh>())
        return Log::Error("BillboardCreator needs an objectToRender with a DrawnMesh", this);
    CameraSetup();
    // The exchange sets the flag before the capture, so an object that starts with grab set only
    // gets its camera placed.
    if (!std::exchange(grab, true))
        Image = ConvertToImage();
}

void BillboardCreator::CameraSetup()
{
    constexpr float margin = 1.01f;
    Camera& camera = Here().GetOrAdd<Camera>();
    const Bounds& box = objectToRender->Get<DrawnMesh>()->WorldBounds();
    float radius = Length(box.Extents());
    // The half-diagonal of the footprint is the widest that the box gets at any yaw. Extents of 3,
    // 2 and 4 give max(2, 5) * 1.01 = 5.05.
    camera.OrthographicSize = margin * std::max(box.Extents().y, std::hypot(box.Extents().x, box.Extents().z));
    camera.Near = 0.5f;
    camera.Far = camera.Near + radius * 2;
    // A sphere of this radius round the box fits exactly between the planes: radius 10 puts the
    // camera 10.5 away, with planes at 0.5 and 20.5.
    Here().SetPosition(box.Centre() - Here().Forward() * (camera.Near + radius));
}

Ref<Texture> BillboardCreator::ConvertToImage()
{
    Drawer* drawer = Drawer::Current();
    return drawer ? drawer->Capture(*Here().Get<Camera>(), {imageWidth, imageHeight}, Background::Transparent)
                  : nullptr;
}
}
