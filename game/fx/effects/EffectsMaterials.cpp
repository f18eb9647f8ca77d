/*
 * Groups the rows of hit effects by surface on demand, and replaces them together with the default
 * surface once the bundle's table has loaded.
 */
#include "game/fx/effects/Effects.h"

#include "engine/bundles/AssetBundleManager.h"
#include "game/fx/effects/EffectsMaterialsContainer.h"

using namespace engine;

namespace KV
{
const Effects::BindersByMaterial& Effects::Materials()
{
    if (m_materials.empty())
        for (const MaterialBinder& binder : m_materialBinders)
            m_materials[binder.material].push_back(binder);
    return m_materials;
}

void Effects::LoadMaterials()
{
    AssetBundleManager::LoadAssetAsync<EffectsMaterialsContainer>("vfx", "MaterialsContainer")
        .Then(this, [this](const Ref<EffectsMaterialsContainer>& table) {
            m_defaultMaterial = table->DefaultMetrial();
            m_materialBinders = table->MaterialBinders();
            // The next call of Materials() regroups the new rows; without this it would go on
            // serving groups made from the old ones.
            m_materials.clear();
        });
}
}
