#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/meshes/MeshData.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/Singletons.h"

namespace engine
{
class DrawnMesh;
class FieldList;
class Mesh;
class SceneObject;
}

namespace KV
{
/// A triangle of the ground, measured for decals.
struct TrisData
{
    uint32_t ind0 = 0, ind1 = 0, ind2 = 0;
    engine::Vec3 center;
    float size = 0;   // from the centre to the farthest corner

    /// Returns nothing for a missing mesh or one with several sub-meshes.
    static std::optional<std::vector<TrisData>> GetFromMesh(const engine::Ref<engine::Mesh>& mesh);
};

/// The ground of a scene as one mesh in world space, from which decals take the triangles near them.
class PseudoMeshGenerator final : public NodeSingleton<PseudoMeshGenerator>
{
public:
    void Init() override;
    /// For authoring: takes the layer "Terrain" as the ground, and builds the mesh.
    void Reset();
    /// For authoring: builds the mesh again. It is refused once the scene runs, because decals hold copies of it.
    void RecreateCombinedMesh();
    bool IsCalculated() const { return m_isCalculated; }
    bool isValid() const { return m_combinedMesh && m_trianglesData; }
    const engine::Bounds& Area() const { return m_bounds; }

    /// A copy of the ground's vertices, without triangles.
    engine::Ref<engine::Mesh> GetMeshInstance() const;
    /// An index list with three zeros for each triangle of the ground.
    std::vector<uint32_t> GetMeshIndices() const;
    /// Fills such a list with the triangles that reach into the circle, as seen from above. The others get zeros.
    void CropIndicesOutsideSphere(std::vector<uint32_t>& indices, engine::Vec3 position, float radius) const;
    static bool IsTrisInsideSphere(
        engine::Vec3 effectCenter, float effectRadius, engine::Vec3 trisCenter, float trisSize);

    void Fields(engine::FieldList& fields) override;
    void StepStart() override { m_isRunning = true; }

private:
    void SetupBounds();
    void CreateCombinedMesh();
    static engine::Ref<engine::Mesh> CombineMeshFilters(const std::vector<engine::Ref<engine::DrawnMesh>>& filters);
    static void CropMesh(engine::MeshData& mesh, const engine::Bounds& bounds);

    engine::LayerMask m_layerMask;
    std::vector<engine::Ref<engine::SceneObject>> m_points;   // they span the area that is kept
    engine::Bounds m_bounds;
    engine::Ref<engine::Mesh> m_combinedMesh;
    std::optional<std::vector<TrisData>> m_trianglesData;
    bool m_isCalculated = false;
    bool m_isRunning = false;
};
}
