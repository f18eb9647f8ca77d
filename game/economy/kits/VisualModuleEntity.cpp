/*
 * Registers VisualModuleEntity as a creatable class; its behaviour is ConsumableEntity's.
 */
#include "game/economy/kits/VisualModuleEntity.h"

#include "engine/base/objects/Creatable.h"

ENGINE_CLASS(VisualModuleEntity)
