#include "engine/base/objects/Creatable.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"

using namespace engine;

namespace KV
{
/// Relays the messages of a map's trigger volumes to its subscribers.
class ActionTriggerSystem final : public NodeSenderBase, public virtual ITriggerSystem
{
public:
    void TriggerApplied(Message message, Params parameters) override { Event(message, std::move(parameters)); }
};

ENGINE_CLASS(ActionTriggerSystem)
}
