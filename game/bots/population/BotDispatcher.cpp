#include "game/bots/population/BotDispatcher.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/core/bus/Message.h"
#include "game/core/collections/ListTools.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/VehicleCreation.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotDispatcher)

void BotDispatcher::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("enable", m_enable)("botSpawningInterval", m_botSpawningInterval);
    fields("botTest", m_botTest)("botsTestQuantity", m_botsTestQuantity)("testBotBehavior", m_testBotBehavior);
    fields("unitClassesScenarios", m_unitClassesScenarios)("newcomerScenarios", m_newcomerScenarios);
    fields("teamMatesRoles", m_teamMatesRoles)("mostRespawns", m_mostRespawns);
    m_overlay.Fields(fields);
}

std::string BotDispatcher::Description() const { return "[BotDispatcher] " + Here().Name; }

void BotDispatcher::StepCreate()
{
    Instance = Ref<IBotDispatcher>(this);
    BotsCommonMask = Layers::Mask({"Bot1", "Bot2"});
    m_unitBuilder = Here().TheServices().Make<BotUnitBuilder>();
    m_identities = Here().TheServices().Make<BotIdentities>(m_mostRespawns);
    const auto& scenarios = m_identities->MeetNewcomer() ? m_newcomerScenarios : m_unitClassesScenarios;
    m_unitPool = {
        m_mainData->BattleUnits(), scenarios.empty() ? UnitsForBotsScenario() : ListTools::GetRandom(scenarios)};
    m_roles = BotRoleCycle(m_teamMatesRoles);
}

void BotDispatcher::StepStart()
{
    m_playerListController->AddSubscriber(*this);
    Dispatcher::Subscribe(EventId::TankLeftTheGame, Bind<&BotDispatcher::OnTankLeftTheGame>(this));
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&BotDispatcher::OnBattleStart>(this));
    Dispatcher::Subscribe(EventId::StartUnitsSpawn, Bind<&BotDispatcher::OnStartUnitsSpawn>(this));
    Dispatcher::Subscribe(EventId::RoomClose, Bind<&BotDispatcher::OnRoomClose>(this));
    m_unitBuilder->FindStrongestUnit();
}

void BotDispatcher::StepDestroy()
{
    if (m_playerListController)
        m_playerListController->RemoveSubscriber(*this);
    Dispatcher::Unsubscribe(EventId::TankLeftTheGame, Bind<&BotDispatcher::OnTankLeftTheGame>(this));
    Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&BotDispatcher::OnBattleStart>(this));
    Dispatcher::Unsubscribe(EventId::StartUnitsSpawn, Bind<&BotDispatcher::OnStartUnitsSpawn>(this));
    Dispatcher::Unsubscribe(EventId::RoomClose, Bind<&BotDispatcher::OnRoomClose>(this));
    botsIsSpawned = false;
    Instance = Ref<IBotDispatcher>();
}

// Filling the room

void BotDispatcher::OnRoomClose(EventId id, const EventInfo& info) { CheckOnStart(); }

void BotDispatcher::CheckOnStart()
{
    if (!m_rooms->IsMaster() || m_battleStarted)
        return;
    if (m_waitingForBotsInProgress)
        m_logger->Warning("Генерация ботов уже запущена!");
    else if (!m_enable || !GameData::options->isBotsEnabled)
        botsIsSpawned = true;   // the battle starts without bots
    else if (m_profile->BattleTutorialCompleted())
        RunRoutine(CheckIfBotsRequired());
}

/// Creates the bots one by one. The number of players ends even, so that the sides can be equal.
Routine BotDispatcher::CheckIfBotsRequired()
{
    constexpr float shortestPause = 0.5f;

    m_waitingForBotsInProgress = true;
    int newBots = BotsNeeded();
    for (int i = 0; i < newBots; ++i)
    {
        co_await Pause(Random::Global().Range(shortestPause, std::max(shortestPause, m_botSpawningInterval)));
        if (i == newBots - 1 && PlayerCount() % 2 == 0)
            m_logger->Log("остался еще 1 бот, но команды равны - не спавним: totalVehicles = {0}", PlayerCount());
        else
            CreateBot();
    }
    LogBotCheck("Spawn last bot!", newBots);
    if (newBots == 0 && PlayerCount() % 2 == 1)
    {
        LogBotCheck("Spawn bot!", newBots);
        CreateBot();
    }
    botsIsSpawned = true;
    m_waitingForBotsInProgress = false;
}

/// A master that has hung doesn't know whether it still has the role until the service answers. What it gave up in
/// that moment nobody would make up for.
Routine BotDispatcher::Pause(double seconds)
{
    co_await Seconds(seconds);
    co_await Until([this] { return m_rooms->Master() || !m_rooms->CurrentRoom(); });
}

int BotDispatcher::BotsNeeded() const
{
    if (m_botTest)
        return m_botsTestQuantity;
    int missing =
        std::min(m_gameData->MaxPlayers() - PlayerCount(), GameData::options->minBotCount - int(m_allBots.Count()));
    return std::max(0, std::min(missing, GameData::options->maxBotCount));
}

int BotDispatcher::PlayerCount() const { return int(m_mainData->PlayerListInfo().PlayersData().size()); }

void BotDispatcher::LogBotCheck(std::string_view opening, int newBots) const
{
    m_logger->Log("{0} maxPlayers: {1}, totalVehicles: {2}, botsAlreadyInRoom: {3}, new bots: {4}", opening,
        m_gameData->MaxPlayers(), PlayerCount(), int(m_allBots.Count()), newBots);
}

Ref<BotController> BotDispatcher::CreateBot()
{
    if (m_botTest)
        return CreateBot(m_testBotBehavior);
    if (botTypePriorities->IsEmpty())
        return CreateBot(BotBehaviours::Target);
    return CreateBot(botTypePriorities->Keys()[MiscTools::GetHeavyIndex(botTypePriorities->Values())]);
}

Ref<BotController> BotDispatcher::CreateBot(BotBehaviours behaviour)
{
    constexpr Vec3 outOfSight{10000, 0, 0};

    if (!m_rooms->CurrentRoom() || !m_rooms->IsMaster())
        return {};
    // The bot joins the player list inside this call. There it gets its team, and chooses its vehicle in Reaction.
    std::string path = NameOf(GameData::CurInterface()) + "/BotPrefab";
    Ref<SceneObject> object =
        m_rooms->Spawn(path, outOfSight, {}, Owner::Room, m_identities->Next(behaviour).ToValues());
    Ref<BotController> bot = object ? object->Get<BotController>() : nullptr;
    if (!bot)
    {
        Log::Error("Bot: " + path + " not found!");
        return {};
    }
    m_allBots.Set(bot->ID(), bot);
    bool hasVehicle = m_profile->BattleTutorialCompleted()
        ? bot->PlayerInfo()->CurrentUnitID() >= 0
        : bot->ToBattle(ConsumablesForBattle::TakeSelected, true, false);
    if (hasVehicle)
        return bot;
    Dismiss(*bot);
    return {};
}

/// The battle would wait for ever for a bot that has no vehicle.
void BotDispatcher::Dismiss(BotController& bot)
{
    Log::Error("Bot " + bot.Name() + " found no vehicle and leaves the battle");
    m_allBots.Remove(bot.ID());
    m_playerListController->RemovePlayer(bot.ID());
    Destroy(bot.Here());
}

void BotDispatcher::Reaction(Message message, Params& parameters)
{
    if (message != Message::PlayerTeamChanged || !m_rooms->IsMaster())
        return;
    auto bot = m_playerListController->GetPlayerController(PickByValue<int>(parameters)).As<BotController>();
    if (!bot)
        return;
    m_allBots.Set(bot->ID(), bot);   // a former master may have created it and left before it joined the player list
    bot->SelectUnitAndConsumables(ConsumablesForBattle::TakeNew);
}

// Vehicles

BotUnitPool::Units BotDispatcher::GetAccessiblesBotUnits(const std::vector<int>& exclude)
{
    if (m_unitPool.BeginsPair())
        m_vehicleLevel = DrawVehicleLevel();
    return m_unitPool.NextCandidates(m_vehicleLevel, exclude);
}

/// The level of a vehicle of one of the people here. Of the others only the present vehicle is known.
int BotDispatcher::DrawVehicleLevel() const
{
    std::vector<int> levels;
    for (const Ref<IUIPlayer>& player : m_mainData->PlayerListInfo().PlayersData())
        if (!player->IsBot() && !player->IsMe() && player->CurrentUnitID() >= 0)
            levels.push_back(player->UnitLevel());
    const std::vector<Ref<IUnitHangar>> own = m_mainData->MyUnits();
    if (!own.empty())
        levels.push_back(ListTools::GetRandom(own)->Level());
    return levels.empty() ? 1 : ListTools::GetRandom(levels);
}

Ref<TankData> BotDispatcher::CreateUnitData(const BotController& bot, int unitId, Ref<IUnitBattle> unit) const
{
    if (!unit)
        unit = m_mainData->GetUnitBattle(unitId);
    return unit ? m_unitBuilder->CreateUnitData(bot, *unit) : nullptr;
}

void BotDispatcher::UpdateTankData(int botId, Ref<TankData> data)
{
    if (data)
        m_unitDatas.Set(botId, data);
    else
        m_logger->Error("Попытка привязать пустой TankData к боту");
}

void BotDispatcher::OnStartUnitsSpawn(EventId id, const EventInfo& info)
{
    m_logger->Log("Start bots spawn, isMaster: {0}", m_rooms->IsMaster());
    if (m_rooms->IsMaster())
        RunRoutine(SpawnUnits());
}

Routine BotDispatcher::SpawnUnits()
{
    constexpr double interval = 0.5;

    m_logger->Log("Старт спавна техники ботов. {0}", int(m_allBots.Count()));
    std::vector<Ref<BotController>> bots = m_allBots.Values();
    for (const Ref<BotController>& bot : bots)
    {
        co_await Pause(interval);
        if (!m_rooms->IsMaster() || !m_rooms->CurrentRoom())
            co_return;
        if (bot && !bot->IsInBattle() && !m_battleController->Units().Get(bot->ID()) &&
            !bot->ToBattle(ConsumablesForBattle::TakeSelected, false, true))
            Dismiss(*bot);
    }
}

void BotDispatcher::SpawnBotUnitLater(BotController& bot) { RunRoutine(SpawnAfterDelay(bot)); }

Routine BotDispatcher::SpawnAfterDelay(Ref<BotController> bot)
{
    constexpr double delay = 2;
    co_await Pause(delay);
    if (bot && m_rooms->IsMaster() && !m_battleController->BattleEnded())
        SpawnBotUnit(*bot);
}

void BotDispatcher::SpawnBotUnit(BotController& bot)
{
    m_logger->Verbose("Spawn bot's unit: {0}", bot.Name());
    bool isRaised = World::Guard("a bot's vehicle can't be created", this, [&] {
        Ref<SceneObject> point = m_spawnPoints->GetPoint(bot.Team(), bot.ID(), bot.ReservedSpawnPoint());
        m_gameManager->RaiseVehicleCreation({.viewId = m_rooms->NewViewId(Owner::Room),
            .position = point->Position(),
            .rotation = point->Turn(),
            .isPlayer = false,
            .data = m_unitDatas.At(bot.ID()),
            .behaviour = bot.BotBehaviour()});
    });
    bot.SetSpawnPoint(-1);   // later vehicles get a free point, as those of people do
    if (!isRaised)
        Log::Error(Format("Bot: {0}/Bots/{1:D2} was not instantiated!", m_mainData->CurrentResourcesFolder(),
            bot.PlayerInfo()->CurrentUnitID()));
}

// During the battle

void BotDispatcher::OnBattleStart(EventId id, const EventInfo& info) { m_battleStarted = true; }

void BotDispatcher::OnTankLeftTheGame(EventId id, const EventInfo& info)
{
    m_allBots.Remove(info.As<EventInfo_I>().int1);
}

void BotDispatcher::OnMasterSwitched(EventId id, const EventInfo& info)
{
    m_logger->Verbose("OnMasterSwitched");
    bool hasCreatedRoom = info.As<EventInfo_B>().bool1;
    if (!m_rooms->IsMaster() || hasCreatedRoom)
        return;
    for (const Ref<IUIPlayer>& player : m_mainData->PlayerListInfo().PlayersData())
        if (auto bot = m_playerListController->GetPlayerController(player->ID()).As<BotController>())
        {
            m_allBots.Set(bot->ID(), bot);
            if (player->CurrentUnitID() >= 0)
                m_unitDatas.Set(bot->ID(), CreateUnitData(*bot, player->CurrentUnitID()));
        }
    if (m_battleController->TimeToCloseRoom() <= 0 && !m_battleStarted)
    {
        m_logger->Log("New master started bots spawning!");
        CheckOnStart();
    }
}

int BotDispatcher::GetNewBotLayer(int team) const
{
    return Layers::Number(team == m_mainData->PlayerListInfo().MyTeam() ? "Bot1" : "Bot2");
}

BotRoles BotDispatcher::GetRole(int botId, int team)
{
    Ref<BotDispatcher> self = Current();
    return self ? self->m_roles.RoleOf(botId, team) : BotRoles::Extravagant;
}

void BotDispatcher::BotUnsubscribes(const BotAI& botAI)
{
    if (Ref<BotBehaviour> behaviour = botAI.CurrentBehaviour())
        Dispatcher::Unsubscribe(EventId::TankTakesDamage, Bind<&BotBehaviour::OnUnitTakesDamage>(&*behaviour));
}

void BotDispatcher::StepLate() { m_overlay.Draw(m_battleController->Units()); }
}
