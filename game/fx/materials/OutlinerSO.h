#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/resources/Asset.h"

namespace engine
{
class Material;
}

namespace KV
{
/// What an outline shows: the rim of the whole mesh, of its visible or its hidden parts, and hidden parts as a whole.
ENGINE_ENUM(
    OutlineMode, OutlineAll = 0, OutlineVisible = 1, OutlineHidden = 2, OutlineAndSilhouette = 3, SilhouetteOnly = 4)

/// The two materials that draw an outline.
class OutlinerSO final : public engine::Asset
{
public:
    engine::Ref<engine::Material> maskMaterial;
    engine::Ref<engine::Material> fillMaterial;

    bool isValid() const { return maskMaterial && fillMaterial; }
    OutlineMode outlineMode() const { return m_outlineMode; }
    /// Sets the depth tests of both materials; the stored mode stays.
    void ApplyOutlineMode(OutlineMode mode);

    float outlineWidth() const;   // pixels
    void SetOutlineWidth(float width);
    engine::Colour outlineColor() const;
    void SetOutlineColor(engine::Colour color);

    void Fields(engine::FieldList& fields) override;
    void StepLoad() override { ApplyOutlineMode(m_outlineMode); }

private:
    OutlineMode m_outlineMode = OutlineMode::OutlineAndSilhouette;
};
}
