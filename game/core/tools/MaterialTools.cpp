/*
 * Swaps the materials of drawn meshes for the variants of another quality level, which it finds by
 * the ending of the material's name. The scene-wide function hands each mesh to the overload for
 * one mesh, which treats the shared material and then the extra ones. Both go through
 * LoadVariant(), which works out the wanted name and loads asynchronously, so a mesh keeps its old
 * material until the callback sets the new one.
 */
#include "game/core/tools/MaterialTools.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/scene/World.h"
#include "game/core/tools/MaterialQualityLevel.h"

using namespace engine;

namespace KV
{
namespace
{
/// Calls `apply` when the material has another variant for this level. A material that code has made has no name, and
/// so no variants.
void LoadVariant(
    DrawnMesh& owner, const Material& material, MaterialQualityLevel level, std::function<void(Ref<Material>)> apply)
{
    const std::string wanted = GetMaterialName(level, material.AssetName);
    if (material.AssetName.empty() || material.AssetName == wanted)
        return;
    AssetBundleManager::LoadAssetAsync<Material>("materials", "Materials/" + wanted)
        .Then(&owner, std::move(apply), [](const std::string& missing) {});
}
}

std::string GetMaterialName(MaterialQualityLevel level, std::string name)
{
    static constexpr std::pair<MaterialQualityLevel, const char*> endings[] = {
        {MaterialQualityLevel::MobileDefault, "_mat"}, {MaterialQualityLevel::MobileMax, "_max"},
        {MaterialQualityLevel::StanaloneMax, "_umax"}};

    // An instance has to lead to the same variant as its asset: "Road_mat (Instance)" is treated
    // as "Road_mat".
    name = Replaced(name, " (Instance)", "");
    std::string wanted;
    for (auto [of, ending] : endings)
    {
        if (of == level)
            wanted = ending;
        // Removes every known ending, not just the wanted one, so any variant can be the starting
        // point: "Road_umax" becomes "Road" and then "Road_max" for MobileMax. A name without an
        // ending gains one.
        name = Replaced(name, ending, "");
    }
    return name + wanted;
}

void ChangeMaterialQuality(MaterialQualityLevel level)
{
    for (const Ref<DrawnMesh>& drawn : FindAll<DrawnMesh>(Inactive::Skip))
        ChangeMaterialQuality(*drawn, level);
    // By now the loads have been requested, but some may still be running.
    Log::Info("Ready!");
}

void ChangeMaterialQuality(DrawnMesh& drawn, MaterialQualityLevel level)
{
    LoadVariant(drawn, drawn.SharedMaterial(), level,
        [&drawn](const Ref<Material>& variant) { drawn.SetSharedMaterial(variant); });
    for (const Ref<Material>& extra : drawn.ExtraMaterials)
    {
        if (!extra)
            Log::Error("currentMaterial == NULL! " + drawn.Here().Name, &drawn);
        else
            LoadVariant(drawn, *extra, level, [&drawn, extra](const Ref<Material>& variant) {
                // Looks for the old material instead of keeping an index, because the list may
                // change while the variant loads. If the old one is gone by then, nothing is
                // replaced.
                std::ranges::replace(drawn.ExtraMaterials, extra, variant);
            });
    }
}
}
