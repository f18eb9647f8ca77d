#include "game/ui/battle/touch/UIScrewButtonController.h"

#include "engine/base/objects/Creatable.h"

namespace KV
{
ENGINE_CLASS(UIScrewButtonController)
}
