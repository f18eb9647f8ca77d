#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IUIUnit;

/// The picture of a vehicle in the camouflage that it wears; its plain picture when there is none for that camouflage.
engine::Ref<engine::Sprite> VehiclePicture(const IUIUnit& vehicle);
}
