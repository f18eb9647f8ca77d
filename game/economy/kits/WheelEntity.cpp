/*
 * Registers WheelEntity as a creatable class, with ConsumableEntity's behaviour unchanged.
 */
#include "game/economy/kits/WheelEntity.h"

#include "engine/base/objects/Creatable.h"

ENGINE_CLASS(WheelEntity)
