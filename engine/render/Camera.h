#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"

namespace engine
{
struct Ray
{
    Vec3 Origin;
    Vec3 Direction;   // of length 1
};

/// Sees the scene from its object, along its forward direction. Pixels count from the lower left corner.
class Camera final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;

    /// Returns the main camera: the one that was activated last. Orthographic cameras don't count.
    static Ref<Camera> Main();

    float FieldOfView = 60;   // from bottom to top, in degrees
    float Near = 0.3f;
    float Far = 500;
    LayerMask Mask = Layers::All;   // objects on other layers are not drawn
    float OrthographicSize = 0;   // half the view's height in metres; 0 for a perspective camera

    bool PostProcessed = true;   // whether post-processing volumes change its picture

    /// In pixels; z is the depth in metres, below 0 behind the camera.
    Vec3 ToScreen(Vec3 point) const;
    /// The same in viewport coordinates, 0 to 1.
    Vec3 ToViewport(Vec3 point) const;
    Ray RayThrough(Vec2 pixel) const;

private:
    Vec2 HalfSize(float depth) const;   // of what it sees at that depth, in metres
};
}
