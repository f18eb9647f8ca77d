#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class Material;
}

namespace KV
{
/// Gives a car's meshes outline materials for good, with the smoothed normals in their tangents.
class CarOutline final : public engine::Component
{
public:
    void CreateMaterials();
    /// The same, one mesh a frame.
    engine::Routine CreateMaterialsCor();
    void AddMaterials();
    void AddMaterialsOneMeshRenderer(engine::DrawnMesh& renderer);
    void EditMeshNormals();
    void EditMeshNormalsOneMeshRenderer(engine::DrawnMesh& renderer);
    void DeleteAdditionalMaterials();
    /// Takes every mesh below it.
    void Reset();

    void Fields(engine::FieldList& fields) override;

private:
    std::vector<engine::Ref<engine::DrawnMesh>> m_renderers;
    std::vector<engine::Ref<engine::Material>> m_materialsForAdding;
};
}
