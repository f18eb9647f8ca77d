#pragma once

#include "engine/widgets/Slider.h"

namespace KV
{
/// A slider that reports when the gamepad moves it.
class VNSlider final : public engine::Slider
{
public:
    void Selected() override;
    void Deselected() override;
};
}
