#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class Material;
class Texture;
}

namespace KV
{
class CamouflagesSO;

/// While it is switched on, its model's body shimmers in the colours of a gradient.
class MegaCamouflage final : public engine::Component
{
public:
    int Index() const { return m_index; }   // of the gradient
    void SetIndex(int index);
    engine::Ref<engine::DrawnMesh> MainRenderer();

    void EnableCamo();
    void DisableCamo();
    /// For authoring: shows changed fields.
    void OnValidate();

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override { EnableCamo(); }
    void StepStart() override { EnableCamo(); }
    void StepDeactivate() override { DisableCamo(); }

private:
    engine::Ref<engine::DrawnMesh> m_mainRenderer;
    engine::Ref<engine::Texture> m_cubemap;   // none: that of all camouflages
    engine::Ref<CamouflagesSO> m_camouflages;
    std::vector<engine::Ref<engine::DrawnMesh>> m_renderers;   // that changed
    engine::Ref<engine::Material> m_mainMaterial;
    engine::Ref<engine::Material> m_camoMaterial;
    engine::Ref<engine::Texture> m_gradientTexture;
    int m_index = 0;
};
}
