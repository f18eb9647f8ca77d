#pragma once

#include "engine/scene/Component.h"

namespace engine
{
/// Muffles the sound sources of its object.
class LowPass final : public Component
{
public:
    static constexpr float Open = 21990;   // hertz

    void Fields(FieldList& fields) override;

    float CutOff = Open;   // hertz; higher tones are hardly heard
};
}
