/*
 * Loads a template for each MapBonusType in the background and creates bonus objects from them.
 * Callers must wait for IsReady before GetBonus, since the loads finish one by one.
 */
#include "game/battle/bonuses/MapBonusesPool.h"

#include "engine/base/objects/Creatable.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/bonuses/MapBonusBase.h"

using namespace engine;

namespace KV::Dustline
{
ENGINE_CLASS(MapBonusesPool)

void MapBonusesPool::StepCreate()
{
    SingletonNodeBehaviour::StepCreate();
    for (MapBonusType type : Members<MapBonusType>())
        AssetBundleManager::LoadAssetAsync<Template>("battle/bonuses", "Bonus_" + NameOf(type))
            .Then(this, [this, type](Ref<Template> loaded) { m_templates.Set(type, loaded); });
}

Ref<MapBonusBase> MapBonusesPool::GetBonus(MapBonusType type, Ref<SceneObject> parent) const
{
    // A type without a template of its own falls back to the Default one.
    Ref<Template> made = m_templates.Get(type, m_templates.Get(MapBonusType::Default));
    return Here().TheServices().Create(made, {.position = Vec3(), .parent = parent})->Get<MapBonusBase>();
}
}
