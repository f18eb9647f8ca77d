#pragma once

#include "engine/render/CameraView.h"

namespace engine
{
/// The glare of a lamp. Like a lens flare it has the same size on the screen at any distance.
class Flare final : public ViewListener
{
public:
    void Fields(FieldList& fields) override;
    void BeforeDrawing(CameraView& view) override;

    float Brightness = 1;   // scales its size
    Colour Tint = Colour::White;
};
}
