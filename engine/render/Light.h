#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
ENGINE_ENUM(LightKind, Lamp, Sun)
/// What a lamp shines on.
ENGINE_ENUM(LitThings, All, World, Cars)

/// A point light without shadows, or a directional light that replaces the scene's sun and shines along its object's
/// forward direction.
class Light final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;

    LightKind Kind = LightKind::Lamp;
    Colour Tint = Colour::White;
    float Power = 1;
    float Reach = 2;   // metres after which a lamp has lost half of its light
    LitThings Lights = LitThings::All;
};
}
