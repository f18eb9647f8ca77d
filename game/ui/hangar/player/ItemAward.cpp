/*
 * Registers ItemAward, which adds nothing to VNController, through ENGINE_CLASS.
 */
#include "game/ui/hangar/player/ItemAward.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemAward)
}
