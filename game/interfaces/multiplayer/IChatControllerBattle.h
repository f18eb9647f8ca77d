#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The chat of a battle. It listens to the interface and sends ChatMessage.
class IChatControllerBattle : public virtual ISender, public virtual ISubscriber
{
};
}
