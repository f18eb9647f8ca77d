#include "game/fx/effects/EffectsMaterialsContainer.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectsMaterialsContainer)

void MaterialBinder::Fields(FieldList& fields) { fields("material", material)("shellName", shellName)("id", id); }

void EffectsMaterialsContainer::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("m_defaultMaterial", m_defaultMaterial)("m_materialBinders", m_materialBinders);
}

bool EffectsMaterialsContainer::HasBinders(const Ref<Surface>& material) const
{
    return std::ranges::count(m_materialBinders, material, &MaterialBinder::material);
}

std::optional<int> EffectsMaterialsContainer::FindEffect(ShellNames shellName, Ref<Surface> material) const
{
    if (!material || !HasBinders(material))
        material = m_defaultMaterial;
    if (!HasBinders(material))
        return std::nullopt;
    for (const MaterialBinder& binder : m_materialBinders)
        if (binder.material == material && binder.shellName == shellName)
            return binder.id;
    return -1;
}
}
