/*
 * Declares the queue that gathers battle events and sends them to the server at intervals. Events
 * pass from m_battleEvents to m_processEvents when a batch leaves, and back again if it fails. Two
 * flags steer the sending routine: m_sending keeps it running, and m_waitForAnswer holds it while
 * a batch is out.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/battle/events/BattleEventFactory.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBattleController;
class IBattleServer;
class IConnector;
class IDataHandler;
class IGameManager;
class ILogger;
class IPlayerListController;
class IStatisticItem;
class IStatistics;
class IUI;
class IUnitBattle;

class BattleEventQueue final : public NodeSenderBase, public virtual IBattleEventQueue
{
public:
    void AddEvent(const engine::ValueList& parameters) override;
    bool IsWaitForAnswer() const override { return m_waitForAnswer; }
    // Not a plain getter: it moves the waiting events into the batch. With endBattle it also adds
    // the distance, empties the batch and stops the sending.
    engine::Json GetDataEvents(bool endBattle) override;

    // Translates a statistic item into the parameter list that the other AddEvent takes.
    void AddEvent(const engine::Ref<IStatisticItem>& item);
    void StartSending();
    // Leaves the waiting events in the queue.
    void StopSending();

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OnUnitBattleGot(const engine::Params& parameters);
    void OnConsumableUsed(const engine::Params& parameters);
    void OnPlayerTeamChanged(const engine::Params& parameters);
    engine::Routine SendingRoutine();
    void SendBatch();
    // Must run for each request, failed ones included, or no further batch is sent.
    void OnBatchAnswered(const engine::Params& parameters);

    float m_sendingTimer = 5;   // seconds between batches
    std::vector<BattleEventType> m_events;   // the types that are reported
    BattleEventFactory m_factory;
    std::vector<engine::Ref<IBattleEvent>> m_battleEvents;   // not yet sent
    std::vector<engine::Ref<IBattleEvent>> m_processEvents;   // the batch that is on its way
    // None until the first UnitBattleGot; its ID marks the player's own events.
    engine::Ref<IUnitBattle> m_unit;
    bool m_sending = false;
    // Raised by SendBatch, lowered by OnBatchAnswered.
    bool m_waitForAnswer = false;

    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IConnector> m_connector;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"http"};
};
}
