/*
 * Queues no battle events: it never waits for an answer, and its data is a default Json whether or
 * not the battle ends.
 */
#include "engine/base/Creatable.h"
#include "engine/base/Json.h"
#include "game/interfaces/battle/IBattleEventQueue.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInBattleEventQueue final : public StandIn<IBattleEventQueue>
{
public:
    bool IsWaitForAnswer() const override { return {}; }
    engine::Json GetDataEvents(bool endBattle) override { return {}; }
};

ENGINE_CLASS(StandInBattleEventQueue)
}
