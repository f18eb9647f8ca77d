/*
 * Fills the push service's place and adds no behaviour of its own.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/chat/IPushWoosh.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInPushWoosh final : public StandIn<IPushWoosh>
{
};

ENGINE_CLASS(StandInPushWoosh)
}
