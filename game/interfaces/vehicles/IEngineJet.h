#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Particles;
class SceneObject;
}

namespace KV
{
/// The flames of a jet engine.
class IEngineJet
{
public:
    virtual ~IEngineJet() = default;

    /// Fades them by speed, or with disableForLowSpeed only switches them.
    virtual void DrawJet(const std::vector<engine::Ref<engine::Particles>>& particleSystems, float minSpeed,
        float maxSpeed, float minAlpha, float maxAlpha, bool disableForLowSpeed, float speed) = 0;
    virtual std::vector<engine::Ref<engine::Particles>> FindEffects(
        engine::SceneObject& baseRoot, const std::string& parentName) = 0;
};
}
