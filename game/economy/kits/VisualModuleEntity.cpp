#include "game/economy/kits/VisualModuleEntity.h"

#include "engine/base/Creatable.h"

ENGINE_CLASS(VisualModuleEntity)
