/*
 * Plays an effect with its start and main objects active, then swaps them for its end object,
 * which is activated before it plays.
 */
#include "game/fx/effects/EffectPhases.h"

#include "engine/render/Particles.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
void EffectPhases::Play() const
{
    Show(true);
    root->Play();
}

void EffectPhases::EndPlay() const
{
    root->Stop();
    Show(false);
    end->Play();
}

void EffectPhases::Show(bool isPlaying) const
{
    start->Here().SetActive(isPlaying);
    main->Here().SetActive(isPlaying);
    end->Here().SetActive(!isPlaying);
}
}
