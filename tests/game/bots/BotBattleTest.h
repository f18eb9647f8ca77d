#pragma once

#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/interfaces/bots/BotController.h"
#include "tests/game/road/BattleTest.h"

/// A real battle on Salt Yard in which the test decides what the bots drive and how they are tempered.
class BotBattleTest : public BattleTest
{
protected:
    static constexpr int firstBot = 900;   // an enemy of the player; the next one is an ally, and so on
    static constexpr engine::Vec3 openGround{-30, 0, 62};   // free for 60 metres to the east

    /// Sets a field of the bot dispatcher.
    void SetDispatcher(const std::string& field, engine::Json value);
    /// Enters a battle whose bots drive these cars, in the order of their ids, and stops them all.
    void EnterWithBots(const std::vector<int>& cars);

    static KV::IUnitBehaviour& Car(int botId) { return *Battle().Units().At(botId); }
    static KV::BotAI& AI(int botId) { return *Car(botId).BotAI().As<KV::BotAI>(); }
    static KV::BotBehaviour& Behaviour(int botId) { return *AI(botId).CurrentBehaviour(); }
    static KV::BotStateType StateOf(int botId) { return Behaviour(botId).State()->StateType(); }
    static KV::BotController& Player(int botId);
    static bool IsAlive(int botId);
    /// From now on the bot drives only where the test sends it. It still aims and fires.
    static void TakeTheWheel(int botId);
};
