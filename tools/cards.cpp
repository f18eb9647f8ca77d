// cards ASSET: takes the pictures of a BillboardsSO, such as Cards/Plants. It writes the asset's cards, its atlas, and
// an impostor for each source beside it. It needs a display, such as that of xvfb-run.
#include "engine/program/Program.h"
#include "engine/render/Drawer.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/authoring/CardBaker.h"
#include "game/fx/authoring/ContentFiles.h"
#include "game/fx/distance/BillboardsSO.h"
#include "game/fx/distance/ImpostorRenderer.h"

#include <iostream>

using namespace engine;
using namespace KV;

namespace
{
// Loads one asset, bakes its atlas into a PNG, saves the asset's mesh field and then goes through
// its sources, writing an impostor for each. The output files built here take their paths from the
// asset's own path, so they land beside it.
const std::string note = "Written by the tool `cards`.";

void WriteImpostor(const BillboardsSO& cards, size_t source)
{
    ImpostorAsset impostor;
    impostor.material = cards.material;
    impostor.meshes = CardBaker::ImpostorViews(cards, source);
    FieldList fields;
    impostor.Fields(fields);
    // The source's AssetName ends the file name, so names within one asset must differ: a path
    // ending in Plants and a source Fern give Plants_Fern.asset.json.
    ContentFiles::Write(cards.AssetPath() + "_" + cards.sources[source]->AssetName + ".asset.json",
        "// " + note + "\n" + ContentFiles::Readable(Json::Object({{"ImpostorAsset", fields.Written()}})));
}

void WriteAll(BillboardsSO& cards)
{
    // Held in a variable though nothing below names it: a discarded unique_ptr would destroy the
    // drawer at once, before the baking.
    std::unique_ptr<Drawer> drawer = Drawer::Open(nullptr);
    Ref<Texture> atlas = CardBaker::Bake(cards);
    ContentFiles::Write(
        cards.AssetPath() + "Atlas.texture.png", EncodePng(atlas->Width(), atlas->Height(), atlas->Pixels()));
    ContentFiles::SaveField(cards, "mesh", note);
    for (size_t source = 0; source < cards.sources.size(); ++source)
        WriteImpostor(cards, source);
}
}

int main(int argc, char** argv)
{
    if (argc != 2)
    {
        std::cerr << "usage: cards ASSET\n";
        return 2;
    }
    Program program({.Name = "cards"}, {"--headless", "--scene", "none"});
    // The negation turns Guard's true into exit code 0 and its false into 1.
    return !World::Guard("no cards were made", nullptr, [&] { WriteAll(*Resources::Load<BillboardsSO>(argv[1])); });
}
