#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Layers.h"
#include "game/core/values/Clamper.h"

namespace KV
{
ENGINE_ENUM(CameraState, None = 0, Default = 1, Zoom = 2)

/// The look of the battle camera in one of its states.
struct CameraStateSettings
{
    static constexpr const char* KeyField = "State";

    CameraState State = CameraState::Default;
    float FOV = 60;
    engine::LayerMask Mask;   // what is drawn
    float DefaultRoll = 7;

    void Fields(engine::FieldList& fields)
    {
        fields("State", State)("FOV", FOV)("Mask", Mask)("DefaultRoll", DefaultRoll);
    }
};

struct ZoomSettings
{
    float FOVChangeSpeed = 250;   // degrees a second
    float Power = 1000;   // by which one unit of scrolling moves the accumulator in a second
    Clamper Constraints{-12, -5, -4};   // the accumulator; the camera zooms at its maximum

    void Fields(engine::FieldList& fields)
    {
        fields("FOVChangeSpeed", FOVChangeSpeed)("Power", Power)("Constraints", Constraints);
    }
};
}
