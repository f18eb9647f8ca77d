#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The gateway to the game server. It has no operations: it receives DataRequest messages and answers with
/// DataResponse, at least one frame later. A caller adds it as a subscriber and subscribes to it.
class IDataHandler : public virtual ISender, public virtual ISubscriber
{
};
}
