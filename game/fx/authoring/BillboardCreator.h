#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace engine
{
class Texture;
}

namespace KV
{
ENGINE_ENUM(AtlasSize, x128 = 128, x256 = 256, x512 = 512, x1024 = 1024, x2048 = 2048)

/// Takes a picture of one mesh before a transparent background, with the camera of its object made flat.
class BillboardCreator final : public engine::Component
{
public:
    engine::Ref<engine::SceneObject> objectToRender;
    int imageWidth = 128;
    int imageHeight = 128;
    AtlasSize atlasSize = AtlasSize::x2048;   // stored for authoring tools
    bool grab = false;   // the picture has been taken
    engine::Ref<engine::Texture> Image;   // taken in the first frame, when there is a drawer

    /// Frames the object from the direction in which the camera looks. The size is the same from all sides.
    void CameraSetup();
    engine::Ref<engine::Texture> ConvertToImage();
    /// Does nothing: the creator writes no files. CardBaker saves the finished atlas.
    static void SaveTexture(const engine::Texture& texture, const std::string& filePath) {}

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
};
}
