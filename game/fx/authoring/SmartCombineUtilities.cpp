/*
 * Merges placed meshes into one, gathering all sub-meshes that share a material into a single
 * sub-mesh.
 */
#include "game/fx/authoring/SmartCombineUtilities.h"

#include "engine/base/Log.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/Material.h"

using namespace engine;

namespace KV
{
SmartMeshData::SmartMeshData(Ref<Mesh> mesh, std::vector<Ref<Material>> materials, MeshPose transform)
    : mesh(mesh),
      materials(std::move(materials)),
      transform(transform)
{
    // The parameter of the same name has been moved from, so the member must be named through
    // this.
    if (this->materials.size() != mesh->Data().SubMeshCount())
        Log::Warning("SmartMeshData has incorrect number of materials. Resizing to match submesh count");
    // Missing materials become null references and surplus ones are dropped, which lets the
    // combining loop use one index for both.
    this->materials.resize(mesh->Data().SubMeshCount());
}

std::vector<Ref<Material>> SmartCombineUtilities::CombineMeshesSmart(
    Mesh& mesh, const std::vector<SmartMeshData>& meshData)
{
    std::vector<Ref<Material>> materials;
    for (const SmartMeshData& data : meshData)
        for (const Ref<Material>& material : data.materials)
            if (!std::ranges::count(materials, material))
                materials.push_back(material);

    MeshData combined;
    for (const Ref<Material>& material : materials)
    {
        // The first sub-mesh starts at index 0 without an entry, so there is one start fewer than
        // materials. Sub-meshes of 300, 300 and 90 indices give starts 300 and 600.
        if (&material != &materials.front())
            combined.SubMeshStarts.push_back(uint32_t(combined.Indices.size()));
        for (const SmartMeshData& data : meshData)
            for (size_t subMesh = 0; subMesh < data.materials.size(); ++subMesh)
                if (data.materials[subMesh] == material)
                    Append(combined, data.mesh->Data(), subMesh, data.transform);
    }
    mesh.Edit() = std::move(combined);
    return materials;
}
}
