#pragma once

#include "engine/widgets/controls/Slider.h"

namespace KV
{
/// A slider that tells NIMBOInput while it has the focus.
class VNSlider final : public engine::Slider
{
public:
    void Selected() override;
    void Deselected() override;
};
}
