#include "game/interfaces/multiplayer/EventInfo.h"

#include "game/multiplayer/events/EventFields.h"

namespace KV
{
void EventInfo_SimpleEvent::Fields(EventFields&) {}
void EventInfo_I::Fields(EventFields& fields) { fields.Int("int1", int1); }
void EventInfo_B::Fields(EventFields& fields) { fields.Byte("bool1", bool1); }
}
