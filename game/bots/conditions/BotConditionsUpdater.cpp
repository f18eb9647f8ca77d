/*
 * Sums the frame time on the master client and, past the interval, refreshes the data before the
 * conditions are checked.
 */
#include "game/bots/conditions/BotConditionsUpdater.h"

#include "engine/base/Clock.h"
#include "engine/navigation/ThinkingScope.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "game/bots/conditions/DataExpressions.h"
#include "game/interfaces/bots/IBotSettings.h"

using namespace engine;

namespace KV::Bot::Consumables
{
void BotConditionsUpdater::Tick()
{
    if (!m_rooms->IsMaster())
        return;
    m_deltaFromLastUpdate += Time().FrameTime();
    if (m_deltaFromLastUpdate <= m_settings->IntervalUpdateBotConditions())
        return;
    // Drops the overshoot: after a pass at 2.01 s with an interval of 2, the wait starts from 0.
    m_deltaFromLastUpdate = 0;
    ThinkingScope thinking("conditions of items");
    m_data->Update();
    for (const Ref<Conditions::BotsCondition>& condition : m_conditions)
        condition->Check();
}
}
