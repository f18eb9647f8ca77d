#pragma once

#include "engine/scene/Component.h"
#include "game/bots/population/BotIdentities.h"
#include "game/bots/population/BotOverlay.h"
#include "game/bots/population/BotRoleCycle.h"
#include "game/bots/population/BotUnitBuilder.h"
#include "game/bots/population/BotUnitPool.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class BotAI;
class IBattleController;
class IGameManager;
class ILogger;
class IPlayerListController;
class IProfile;
class ISpawnPoints;

/// Fills the room with bots when it closes, gives them roles and vehicles, and sends them into battle. All of that
/// happens on the master client; a new master takes the bots over.
class BotDispatcher final : public engine::Component, public virtual IBotDispatcher
{
public:
    using BotBehaviours = KV::BotBehaviours;
    using BotRoles = KV::BotRoles;

    /// None in a scene that has no such dispatcher.
    static engine::Ref<BotDispatcher> Current() { return Instance->As<BotDispatcher>(); }
    /// Each team's bots get the roles of the cycle in the order in which they ask, and keep them.
    static BotRoles GetRole(int botId, int team);
    static void BotUnsubscribes(const BotAI& botAI);

    int GetNewBotLayer(int team) const override;
    engine::Ref<BotController> CreateBot();
    engine::Ref<BotController> CreateBot(BotBehaviours behaviour) override;
    engine::Ref<BotController> GetBot(int id) const { return m_allBots.Get(id); }
    engine::Colour GetColorDebug(int botId) const { return m_overlay.ColourOf(botId); }

    /// Each call advances the battle's scenario of vehicle classes.
    BotUnitPool::Units GetAccessiblesBotUnits(const std::vector<int>& exclude);
    /// Without a unit it is looked up by its id; none for an unknown id.
    engine::Ref<TankData> CreateUnitData(
        const BotController& bot, int unitId, engine::Ref<IUnitBattle> unit = {}) const;
    /// The record that the bot's next vehicle is created with.
    void UpdateTankData(int botId, engine::Ref<TankData> data);
    void SpawnBotUnit(BotController& bot);
    void SpawnBotUnitLater(BotController& bot);

    void OnMasterSwitched(EventId id, const EventInfo& info) override;
    std::string Description() const override;
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepLate() override;
    void StepDestroy() override;

private:
    void OnRoomClose(EventId id, const EventInfo& info);
    void OnStartUnitsSpawn(EventId id, const EventInfo& info);
    void OnBattleStart(EventId id, const EventInfo& info);
    void OnTankLeftTheGame(EventId id, const EventInfo& info);

    void CheckOnStart();
    engine::Routine CheckIfBotsRequired();
    engine::Routine Pause(double seconds);
    engine::Routine SpawnAfterDelay(engine::Ref<BotController> bot);
    int BotsNeeded() const;
    int DrawVehicleLevel() const;
    int PlayerCount() const;
    void LogBotCheck(std::string_view opening, int newBots) const;
    void Dismiss(BotController& bot);
    engine::Routine SpawnUnits();

    // Set by the scene
    bool m_enable = true;
    bool m_botTest = false;   // the next two replace the computed number and the drawn kinds
    int m_botsTestQuantity = 0;
    BotBehaviours m_testBotBehavior = BotBehaviours::Agressor;
    float m_botSpawningInterval = 1;   // the longest pause before each new bot, in seconds
    std::vector<UnitsForBotsScenario> m_unitClassesScenarios;
    std::vector<UnitsForBotsScenario> m_newcomerScenarios;
    std::vector<BotRoles> m_teamMatesRoles;
    int m_mostRespawns = std::numeric_limits<int>::max();   // of a bot, where the server allows more
    BotOverlay m_overlay;

    engine::OrderedMap<int, engine::Ref<BotController>> m_allBots;   // those that this client drives
    engine::OrderedMap<int, engine::Ref<TankData>> m_unitDatas;
    bool m_waitingForBotsInProgress = false;
    bool m_battleStarted = false;
    engine::Ref<BotIdentities> m_identities;
    BotRoleCycle m_roles;
    BotUnitPool m_unitPool;
    int m_vehicleLevel = 1;   // of the present pair of bots
    engine::Ref<BotUnitBuilder> m_unitBuilder;

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ISpawnPoints> m_spawnPoints;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
