/*
 * Applies ENGINE_CLASS to VNSlider, which adds no members to engine::Slider.
 */
#include "game/ui/framework/core/VNSlider.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNSlider)
}
