#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Asset.h"
#include "game/fx/distance/CardMesh.h"

namespace engine
{
class Material;
class Template;
class Texture;
}

namespace KV
{
ENGINE_ENUM(TextureSize, x16 = 16, x32 = 32, x64 = 64, x128 = 128, x256 = 256, x512 = 512, x1024 = 1024, x2048 = 2048,
    x4096 = 4096)

/// An atlas with a row of views for each source, and their cards. The tool `cards` fills it.
class BillboardsSO final : public engine::Asset
{
public:
    struct BillboardMesh : CardMesh   // with the texture coordinates of the first view
    {
        float frameShift = 0.125f;   // from one view to the next, along u
        engine::Vec2 pivot;   // stored for authoring tools

        void Fields(engine::FieldList& fields);
    };

    std::vector<engine::Ref<engine::Template>> sources;
    TextureSize atlasWidth = TextureSize::x1024;
    TextureSize atlasHeight = TextureSize::x512;
    TextureSize frameWidth = TextureSize::x128;
    int frameCount = 8;
    engine::Ref<engine::Texture> diffuseAtlas;
    engine::Ref<engine::Texture> normalAtlas;   // these two are stored for authoring tools; the card shader is unlit
    bool extractOpacity = false;
    std::vector<BillboardMesh> mesh;
    engine::Ref<engine::Material> material;
    int skipFrames = 5;   // a card is updated once in this many frames
    bool needMeshUpdate = true;   // until a card has built its mesh

    int Count() const { return int(mesh.size()); }
    float Delta() const { return 360 / float(frameCount) / 2; }   // half a view, in degrees

    void Fields(engine::FieldList& fields) override;
    void StepLoad() override;
};
}
