#pragma once

#include "engine/scene/Component.h"

#include <optional>

namespace engine
{
struct DepthOfField
{
    bool Active = true;
    float FocusDistance = 30;   // metres from the camera
    float Range = 10;   // metres before and behind it that stay sharp; at twice that the blur is full

    void Fields(FieldList& fields);
};

/// The combined effects of all live volumes. 0 is neutral.
struct PostEffects
{
    float Contrast = 0;
    float Saturation = 0;
    float Vignette = 0;   // how much darker the corners are
    float Blur = 0;   // 0 to 1
    DepthOfField Focus;

    bool IsNeutral() const { return Contrast == 0 && Saturation == 0 && Vignette == 0 && Blur == 0; }
};

/// Post-processing of the whole picture while it is live. Volumes add up, each by its weight.
class PostVolume final : public Component
{
public:
    static PostEffects Blended();

    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;

    float Weight = 1;
    float Contrast = 0;
    float Saturation = 0;
    float Vignette = 0;
    std::optional<DepthOfField> Dof;
};
}
