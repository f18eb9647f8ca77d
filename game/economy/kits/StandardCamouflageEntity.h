#pragma once

#include "engine/base/Pending.h"
#include "game/economy/kits/CamouflageColorSet.h"
#include "game/economy/kits/CamouflageEntity.h"
#include "game/interfaces/economy/IStandardCamouflage.h"

namespace KV
{
/// A camouflage with colours for each landscape. The first set also serves the landscapes that have none.
class StandardCamouflageEntity final : public CamouflageEntity, public virtual IStandardCamouflage
{
public:
    void Fields(engine::FieldList& fields) override;

    bool HasCamoTypes() const override { return m_colorSets.size() > 1; }
    engine::Ref<engine::Sprite> GetSpritePreview(int camoType) const override;   // the number of a colour set
    engine::Ref<engine::Material> CreateCamouflage(
        engine::Ref<engine::Material> material, FXLocation camoType) override;

    const std::vector<CamouflageColorSet>& ColorSets() const { return m_colorSets; }
    const std::vector<PropertyKeyColorPair>& Colors() const override { return DefaultSet().Pairs(); }
    const CamouflageColorSet::Colors& PropertyKeysToColors() const override { return DefaultSet().ColorsDict(); }
    const CamouflageColorSet::Colors& GetColorSet(FXLocation location) const override;
    engine::Vec2 Tiling() const override { return m_tiling; }
    std::string MaskPropertyKey() const override { return m_maskPropertyKey; }
    bool IsNational() const override { return m_isNational; }
    /// Loads the mask texture from its bundle and caches it.
    engine::Pending<engine::Ref<engine::Sprite>> TextureMask();

private:
    const CamouflageColorSet& DefaultSet() const;

    std::string m_maskPropertyKey = "_MaskTex";
    std::string m_maskTextureName;   // empty: named like the camouflage
    bool m_isNational = false;
    std::vector<CamouflageColorSet> m_colorSets;
    engine::Vec2 m_tiling{1, 1};
    engine::Ref<engine::Sprite> m_textureMask;
};
}
