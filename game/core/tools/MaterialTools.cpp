#include "game/core/tools/MaterialTools.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/scene/World.h"
#include "game/core/tools/MaterialQualityLevel.h"

using namespace engine;

namespace KV
{
std::string GetMaterialName(MaterialQualityLevel level, std::string name)
{
    static constexpr std::pair<MaterialQualityLevel, const char*> endings[] = {
        {MaterialQualityLevel::MobileDefault, "_mat"}, {MaterialQualityLevel::MobileMax, "_max"},
        {MaterialQualityLevel::StanaloneMax, "_umax"}};

    name = Replaced(name, " (Instance)", "");
    std::string wanted;
    for (auto [of, ending] : endings)
    {
        if (of == level)
            wanted = ending;
        name = Replaced(name, ending, "");
    }
    return name + wanted;
}

void ChangeMaterialQuality(MaterialQualityLevel level)
{
    for (const Ref<DrawnMesh>& drawn : FindAll<DrawnMesh>(Inactive::Skip))
        ChangeMaterialQuality(*drawn, level);
    Log::Info("Ready!");
}

/// Materials of the engine and of single objects have no name, and no variants.
void ChangeMaterialQuality(DrawnMesh& drawn, MaterialQualityLevel level)
{
    const std::string& name = drawn.SharedMaterial().AssetName;
    std::string wanted = GetMaterialName(level, name);
    if (name.empty() || name == wanted)
        return;
    AssetBundleManager::LoadAssetAsync<Material>("materials", "Materials/" + wanted)
        .Then(
            &drawn, [&drawn](const Ref<Material>& material) { drawn.SetSharedMaterial(material); },
            [](const std::string& missing) {});
}
}
