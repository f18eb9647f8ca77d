/*
 * Shows speed through particle effects: FindEffects gathers the systems under a named object, and
 * the caller hands that list back to DrawJet with the current speed.
 */
#include "game/vehicles/parts/EngineJets.h"

#include "engine/render/Particles.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
void DrawEngineJet::DrawJet(const std::vector<Ref<Particles>>& particleSystems, float minSpeed, float maxSpeed,
    float minAlpha, float maxAlpha, bool disableForLowSpeed, float speed)
{
    // Fading leaves the objects' active state alone, and switching leaves their alpha alone. With
    // speeds 10 to 30 and alphas 0.2 to 1, a speed of 20 gives alpha 0.6.
    if (!disableForLowSpeed)
        return SetEffectsAlpha(particleSystems, Lerp(minAlpha, maxAlpha, Share(minSpeed, maxSpeed, speed)));
    for (const Ref<Particles>& system : particleSystems)
        if (system)
            system->Here().SetActive(speed >= minSpeed);
}

void DrawEngineJet::SetEffectsAlpha(const std::vector<Ref<Particles>>& systems, float alpha)
{
    for (const Ref<Particles>& system : systems)
        if (system)
            SetEffectAlpha(alpha, *system);
}

std::vector<Ref<Particles>> DrawEngineJet::FindEffects(SceneObject& baseRoot, const std::string& parentName)
{
    Ref<SceneObject> parent = baseRoot.Find(parentName);
    // Inactive systems are included because DrawJet may have switched them off itself.
    return parent ? parent->AllBelow<Particles>(Inactive::Include) : std::vector<Ref<Particles>>();
}

void DrawEngineJet::SetEffectAlpha(float alpha, Particles& system)
{
    Colour colour = system.StartColour();
    colour.a = alpha;
    system.SetStartColour(colour);
}
}
