#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "game/core/values/Clamper.h"

namespace KV
{
ENGINE_ENUM(CameraState, None = 0, Default = 1, Zoom = 2)

/// The look of the battle camera in one of its states.
struct CameraStateSettings
{
    static constexpr const char* KeyField = "State";

    std::string name = "Default";
    CameraState State = CameraState::Default;
    engine::Vec2 ControlSensitivity{75, 50};   // for cameras that turn; the battle camera doesn't
    float FOV = 60;
    engine::LayerMask Mask;   // what is drawn
    float DefaultRoll = 7;

    void Fields(engine::FieldList& fields)
    {
        fields("State", State)("FOV", FOV)("Mask", Mask)("DefaultRoll", DefaultRoll);
        fields("name", name)("ControlSensitivity", ControlSensitivity);
    }
};

struct ZoomSettings
{
    float MoveSpeed = 500;   // this and the next are for cameras that zoom by moving
    float TurretIndicationSqrDistance = 2000;
    float FOVChangeSpeed = 250;   // degrees a second
    float Power = 1000;   // by which one unit of scrolling moves the accumulator in a second
    Clamper Constraints{-12, -5, -4};   // the accumulator; the camera zooms at its maximum

    void Fields(engine::FieldList& fields)
    {
        fields("FOVChangeSpeed", FOVChangeSpeed)("Power", Power)("Constraints", Constraints);
        fields("MoveSpeed", MoveSpeed)("TurretIndicationSqrDistance", TurretIndicationSqrDistance);
    }
};
}
