#pragma once

#include "engine/widgets/controls/Slider.h"

namespace KV
{
/// While this slider has the focus, the gamepad moves it and clicks nothing.
class VNSlider final : public engine::Slider
{
};
}
