#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Particles;
}

namespace KV
{
/// An effect that begins, lasts and ends in different ways. Each phase has an object of its own.
struct EffectPhases
{
    engine::Ref<engine::Particles> root, start, main, end;

    void Play() const;
    void EndPlay() const;

private:
    void Show(bool isPlaying) const;
};
}
