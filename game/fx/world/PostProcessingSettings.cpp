/*
 * Plays the effect configured for a map: Set looks for the first entry with the map's id and does
 * nothing if there is none.
 */
#include "game/fx/world/PostProcessingSettings.h"

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

namespace KV
{
void PostProcessingSetting::Fields(FieldList& fields) { fields("mapId", mapId)("effect", effect)("point", point); }

void PostProcessingSetting::Apply(IEffects& effects) const
{
    // An entry may name no effect; it then plays nothing but still ends the search in Set.
    if (effect.ID != EffectSelector::None)
        effects.Play(effect.ID, point).Start();
}

void PostProcessingSettings::Fields(FieldList& fields) { fields("name", name)("settings", settings); }

void PostProcessingSettings::Set(int mapId, IEffects& effects) const
{
    if (auto found = std::ranges::find(settings, mapId, &PostProcessingSetting::mapId); found != settings.end())
        found->Apply(effects);
}
}
