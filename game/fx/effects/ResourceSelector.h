#pragma once

#include "game/interfaces/fx/EffectTarget.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// Names a row of the effect or sound table by its id.
struct ResourceSelector
{
    static constexpr int None = -1;

    int ID = None;

    void Fields(engine::FieldList& fields);
};

/// Names a sound.
struct SoundSelector : ResourceSelector
{
    std::string ToString() const { return std::to_string(ID); }
};

/// An effect, and what it is for.
struct EffectSelector : ResourceSelector
{
    EffectTarget Target = EffectTarget::None;

    void Fields(engine::FieldList& fields);
    std::string ToString() const { return engine::NameOf(Target) + ": " + std::to_string(ID); }
};
}
