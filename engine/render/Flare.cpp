/*
 * Adds two light sprites per flare to a camera's view, both at one place slightly in front of the
 * lamp.
 */
#include "engine/render/Flare.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(Flare)

void Flare::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("brightness", Brightness)("color", Tint);
}

void Flare::BeforeDrawing(CameraView& view)
{
    constexpr float sizeByDistance = 0.12f;
    constexpr float beforeLamp = 0.6f;   // offset towards the camera in metres, so that the lamp doesn't occlude it
    Vec3 place = StepTowards(Here().Position(), view.Eye(), beforeLamp);
    // Growing with the distance cancels the perspective: with a brightness of 1, the size is 1.2
    // at 10 metres and 2.4 at 20.
    float size = Brightness * sizeByDistance * Distance(place, view.Eye());
    for (BillboardLook look : {BillboardLook::Glow, BillboardLook::Flash})
        view.Sprites.push_back({.From = place, .To = place, .Size = size, .Tint = Tint, .Look = look, .IsLight = true});
}
}
