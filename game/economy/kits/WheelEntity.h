#pragma once

#include "game/data/consumables/ConsumableEntity.h"

/// The definition of a set of wheels.
class WheelEntity final : public KV::ConsumableEntity
{
};
