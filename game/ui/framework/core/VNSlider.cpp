#include "game/ui/framework/core/VNSlider.h"

#include "engine/base/objects/Creatable.h"
#include "game/ui/framework/core/NIMBOInput.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNSlider)

void VNSlider::Selected()
{
    Slider::Selected();
    NIMBOInput::SetUIComponentSelected(true);
}

void VNSlider::Deselected()
{
    Slider::Deselected();
    NIMBOInput::SetUIComponentSelected(false);
}
}
