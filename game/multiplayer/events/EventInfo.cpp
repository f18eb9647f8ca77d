#include "game/interfaces/multiplayer/EventInfo.h"

namespace KV
{
void EventInfo_SimpleEvent::Fields(EventFields&) {}
}
