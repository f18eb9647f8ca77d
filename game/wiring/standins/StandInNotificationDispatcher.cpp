/*
 * Fills the place of the notification dispatcher; what it does comes from StandIn alone.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInNotificationDispatcher final : public StandIn<INotificationDispatcher>
{
};

ENGINE_CLASS(StandInNotificationDispatcher)
}
