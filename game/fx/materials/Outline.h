#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class Mesh;
}

namespace KV
{
class OutlinerSO;

struct ListVector3
{
    std::vector<engine::Vec3> data;

    void Fields(engine::FieldList& fields);
};

/// Outlines the meshes at and below its object while it is enabled.
class Outline final : public engine::Component
{
public:
    /// Gives an enabled mesh a disabled outline with these settings, ready to be switched on.
    static void AddOutliner(engine::DrawnMesh& renderer, const engine::Ref<OutlinerSO>& outliner);

    engine::Ref<OutlinerSO> Outliner() const { return m_outliner; }
    /// Removes the previous settings' materials first.
    void SetOutliner(const engine::Ref<OutlinerSO>& outliner);
    /// The width is in pixels and does not follow the zoom.
    void SetZoomState(bool zoomed) {}
    /// Computes the smoothed normals ahead, to be stored with the component.
    void Bake();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepActivate() override { AddMaterials(); }
    void StepDeactivate() override { CleanMaterials(); }

private:
    void LoadSmoothNormals();
    void AddMaterials();
    void CleanMaterials();

    engine::Ref<OutlinerSO> m_outliner;
    bool m_precomputeOutline = false;
    std::vector<engine::Ref<engine::Mesh>> m_bakeKeys;
    std::vector<ListVector3> m_bakeValues;   // one for each key
    std::vector<engine::Ref<engine::DrawnMesh>> m_renderers;
};
}
