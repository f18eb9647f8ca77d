/*
 * Hands out the events that the test has put into a list, which starts empty, and takes none from
 * the game.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Events that the test has put there.
class FakeBattleEventQueue final : public FakeService<IBattleEventQueue>
{
public:
    bool isWaitForAnswer{};
    engine::Json events = engine::Json::List();

    void AddEvent(const engine::ValueList&) override { Unused(); }
    bool IsWaitForAnswer() const override { return isWaitForAnswer; }
    // The list is not emptied by reading.
    engine::Json GetDataEvents(bool endBattle) override { return events; }
};
}
