#pragma once

#include "game/data/consumables/ConsumableEntity.h"

/// The definition of a part that only changes a vehicle's look.
class VisualModuleEntity final : public KV::ConsumableEntity
{
};
