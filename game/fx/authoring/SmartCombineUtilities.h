#pragma once

#include "engine/base/objects/Object.h"
#include "engine/meshes/MeshData.h"

namespace engine
{
class Material;
class Mesh;
}

namespace KV
{
/// A mesh with one material for each of its sub-meshes, and its place in a combined mesh.
struct SmartMeshData
{
    SmartMeshData(engine::Ref<engine::Mesh> mesh, std::vector<engine::Ref<engine::Material>> materials,
        engine::MeshPose transform = {});

    engine::Ref<engine::Mesh> mesh;
    std::vector<engine::Ref<engine::Material>> materials;
    engine::MeshPose transform;
};

namespace SmartCombineUtilities
{
/// Fills the mesh with one sub-mesh for each material, in the order of their first use, and returns those materials.
std::vector<engine::Ref<engine::Material>> CombineMeshesSmart(
    engine::Mesh& mesh, const std::vector<SmartMeshData>& meshData);
}
}
