/*
 * Reads and writes the settings of a billboard atlas, then repairs sizes that can't be used and
 * derives the number of views.
 */
#include "game/fx/distance/BillboardsSO.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BillboardsSO)

void BillboardsSO::BillboardMesh::Fields(FieldList& fields)
{
    CardMesh::Fields(fields);
    fields("frameShift", frameShift)("pivot", pivot);
}

void BillboardsSO::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("sources", sources)("atlasWidth", atlasWidth)("atlasHeight", atlasHeight)("frameWidth", frameWidth);
    fields("diffuseAtlas", diffuseAtlas)("material", material)("skipFrames", skipFrames)("mesh", mesh);
    fields("normalAtlas", normalAtlas)("extractOpacity", extractOpacity);
}

void BillboardsSO::StepLoad()
{
    if (skipFrames < 1 || !IsMember(frameWidth))
    {
        Log::Error(AssetName + " has an impossible skipFrames or frameWidth", this);
        skipFrames = 1;
        frameWidth = TextureSize::x128;
    }
    // An atlas no wider than one view becomes two views wide: 128 and 128 give 256 / 128 = 2. The
    // default 1024 / 128 gives 8. The check above has already kept a zero width out of this
    // division.
    if (frameWidth >= atlasWidth)
        atlasWidth = TextureSize(int(frameWidth) * 2);
    frameCount = int(atlasWidth) / int(frameWidth);
}
}
