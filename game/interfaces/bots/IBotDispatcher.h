#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class BotController;
class EventInfo;
enum class BotBehaviours : int;
enum class EventId : int;

/// Fills a battle room with bots. Only the master creates them.
class IBotDispatcher : public virtual ISubscriber
{
public:
    static constexpr int DEFAULT_BOT_ID = 900;   // the first bot's. All lower ids are those of people.

    static inline engine::Global<engine::Ref<IBotDispatcher>> Instance;
    static inline engine::Global<engine::LayerMask> BotsCommonMask;   // the layers of both teams' bots
    static inline engine::Global<bool> botsIsSpawned;   // a team battle waits for it
    static inline engine::Global<engine::OrderedMap<BotBehaviours, int>> botTypePriorities;   // weights

    static bool IsBotId(int playerId) { return playerId >= DEFAULT_BOT_ID; }

    virtual int GetNewBotLayer(int team) const = 0;
    virtual engine::Ref<BotController> CreateBot(BotBehaviours behaviour) = 0;   // none outside a room
    virtual void OnMasterSwitched(EventId id, const EventInfo& info) = 0;
};
}
