#pragma once

#include "game/economy/kits/CamouflageEntity.h"
#include "game/interfaces/economy/IRainbowCamouflage.h"

namespace KV
{
/// A camouflage that shimmers in the colours of a gradient.
class RainbowCamouflageEntity final : public CamouflageEntity, public virtual IRainbowCamouflage
{
public:
    void Fields(engine::FieldList& fields) override;

    engine::Ref<engine::Material> CreateCamouflage(
        engine::Ref<engine::Material> material, FXLocation camoType) override;

    int Index() const override { return m_index; }
    engine::Ref<CamouflagesSO> CamSO() const override { return m_cam; }
    engine::Ref<engine::Texture> CubeMap() const override { return m_spherMap; }

private:
    int m_index = 0;
    engine::Ref<CamouflagesSO> m_cam;
    engine::Ref<engine::Texture> m_spherMap;   // none: that of all camouflages
};
}
