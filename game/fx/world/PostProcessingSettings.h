#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/effects/ResourceSelector.h"

namespace engine
{
class FieldList;
class SceneObject;
}

namespace KV
{
class IEffects;

/// An effect that is played at a point on one map.
struct PostProcessingSetting
{
    int mapId = -1;
    EffectSelector effect;
    engine::Ref<engine::SceneObject> point;

    void Apply(IEffects& effects) const;
    void Fields(engine::FieldList& fields);
};

struct PostProcessingSettings
{
    std::string name;
    std::vector<PostProcessingSetting> settings;

    /// Applies the first entry for the map.
    void Set(int mapId, IEffects& effects) const;
    void Fields(engine::FieldList& fields);
};
}
