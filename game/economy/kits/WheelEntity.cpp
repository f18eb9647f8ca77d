#include "game/economy/kits/WheelEntity.h"

#include "engine/base/Creatable.h"

ENGINE_CLASS(WheelEntity)
