#pragma once

#include "engine/physics/Surface.h"
#include "engine/resources/Asset.h"
#include "game/interfaces/fx/ShellNames.h"

namespace KV
{
/// The effect of a kind of shell on a surface.
struct MaterialBinder
{
    void Fields(engine::FieldList& fields);

    engine::Ref<engine::Surface> material;
    ShellNames shellName = ShellNames::Machine;
    int id = -1;   // of the effect
};

/// Which effect shows the hit of which shell.
class EffectsMaterialsContainer final : public engine::Asset
{
public:
    void Fields(engine::FieldList& fields) override;

    /// A surface without rows of its own takes those of the default one. None: there are none either.
    /// -1: this shell leaves no mark there.
    std::optional<int> FindEffect(ShellNames shellName, engine::Ref<engine::Surface> material) const;

private:
    bool HasBinders(const engine::Ref<engine::Surface>& material) const;

    engine::Ref<engine::Surface> m_defaultMaterial;
    std::vector<MaterialBinder> m_materialBinders;
};
}
