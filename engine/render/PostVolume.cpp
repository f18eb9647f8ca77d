/*
 * Keeps the live volumes in a shared list and folds them into one set of effects on request.
 * Activation adds a volume to the list and deactivation takes it out. The colour effects are
 * summed, while the focus comes whole from a single volume.
 */
#include "engine/render/PostVolume.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Live.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(PostVolume)

void DepthOfField::Fields(FieldList& fields)
{
    fields("active", Active)("focusDistance", FocusDistance)("range", Range);
}

void PostVolume::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("weight", Weight)("contrast", Contrast)("saturation", Saturation)("vignette", Vignette);
    fields("depthOfField", Dof);
}

void PostVolume::StepActivate() { Live<PostVolume>().Add(*this); }
void PostVolume::StepDeactivate() { Live<PostVolume>().Remove(*this); }

PostEffects PostVolume::Blended()
{
    PostEffects effects;
    for (const PostVolume* volume : Live<PostVolume>())
    {
        float weight = Limit01(volume->Weight);
        effects.Contrast += volume->Contrast * weight;
        effects.Saturation += volume->Saturation * weight;
        effects.Vignette += volume->Vignette * weight;
        // Distances can't be summed, so the largest weight wins, and the first in the list among
        // equals. Weights of 0.4 and 0.7 give a blur of 0.7. A weight of 0 doesn't pass, as Blur
        // starts there.
        if (volume->Dof && volume->Dof->Active && weight > effects.Blur)
        {
            effects.Blur = weight;
            effects.Focus = *volume->Dof;
        }
    }
    return effects;
}
}
