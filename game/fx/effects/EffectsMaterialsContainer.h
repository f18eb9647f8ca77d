#pragma once

#include "engine/physics/Surface.h"
#include "engine/resources/Asset.h"
#include "game/interfaces/fx/ShellNames.h"

namespace KV
{
ENGINE_ENUM(HitType, None = 0, BulletSmall = 1, BulletMedium = 2, BulletHeavy = 3, Explosion = 4, Melee = 5)

/// The effect of a kind of shell on a surface.
struct MaterialBinder
{
    void Fields(engine::FieldList& fields);

    std::string name;
    engine::Ref<engine::Surface> material;
    HitType hit = HitType::BulletSmall;   // not used by the choice
    ShellNames shellName = ShellNames::Machine;
    int id = -1;   // of the effect
};

/// The table of hit effects that comes with the bundle "vfx".
class EffectsMaterialsContainer final : public engine::Asset
{
public:
    void Fields(engine::FieldList& fields) override;

    /// Its rows serve every surface that has none.
    const engine::Ref<engine::Surface>& DefaultMetrial() const { return m_defaultMaterial; }
    const std::vector<MaterialBinder>& MaterialBinders() const { return m_materialBinders; }

private:
    engine::Ref<engine::Surface> m_defaultMaterial;
    std::vector<MaterialBinder> m_materialBinders;
};
}
