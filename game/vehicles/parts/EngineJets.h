/*
 * Gives callers two interchangeable ways to collect and draw jet effects, so that they need not
 * ask whether a vehicle has jets.
 */
#pragma once

#include "game/interfaces/vehicles/IEngineJet.h"

namespace KV
{
/// Fades or switches the particle effects of jet engines by speed.
class DrawEngineJet final : public engine::Object, public virtual IEngineJet
{
public:
    // With `disableForLowSpeed` the effects are on from `minSpeed` upwards, and `maxSpeed` and
    // both alphas are ignored.
    void DrawJet(const std::vector<engine::Ref<engine::Particles>>& particleSystems, float minSpeed, float maxSpeed,
        float minAlpha, float maxAlpha, bool disableForLowSpeed, float speed) override;
    std::vector<engine::Ref<engine::Particles>> FindEffects(
        engine::SceneObject& baseRoot, const std::string& parentName) override;

    static void SetEffectAlpha(float alpha, engine::Particles& system);
    // Empty references in the list are skipped.
    static void SetEffectsAlpha(const std::vector<engine::Ref<engine::Particles>>& systems, float alpha);
};

/// For vehicles without jets.
class NoEngineJet final : public engine::Object, public virtual IEngineJet
{
public:
    void DrawJet(const std::vector<engine::Ref<engine::Particles>>&, float, float, float, float, bool, float) override
    {
    }
    std::vector<engine::Ref<engine::Particles>> FindEffects(engine::SceneObject&, const std::string&) override
    {
        // An empty list suits either DrawJet, which then has nothing to draw.
        return {};
    }
};
}
