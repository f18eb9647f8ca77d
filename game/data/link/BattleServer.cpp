/*
 * Links the battle scene to the server's record of the battle. StartBattle makes a fresh report,
 * announces the room and takes the battle's id and options from the answer; Reaction notes the
 * outcome; EndBattle then hands the report over to be sent. They share m_report, which exists from
 * StepCreate on. The outcome must be noted before EndBattle, as the report sends what it holds.
 */
#include "game/data/link/BattleServer.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/data/link/BattleReport.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/bots/BotNames.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/data/maps/MapOptions.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/MasterChooserByScore.h"
#include "game/interfaces/multiplayer/RoomKey.h"

using namespace engine;
using namespace KV;

namespace Http
{
// The first report has no room; it lets the id and room name be asked for before StartBattle. It
// has to exist before the subscription, whose handler uses it.
void BattleServer::StepCreate()
{
    BeginReport(nullptr);
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&BattleServer::OnMainTankAppeared>(this));
}

void BattleServer::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&BattleServer::OnMainTankAppeared>(this));
}

// Has no effect until the server has given an id, or after the end has begun.
void BattleServer::OnMainTankAppeared(EventId, const EventInfo&) { m_report->KeepEarlyReport(); }

void BattleServer::StepStart()
{
    m_awards->SetIsWaitingForBattleEnd(false);
    m_advertisingController->SetAdvertisingData(nullptr);   // the last battle's offers end
}

// Made through the services so that its injected members are filled. The previous report lives on
// while a running End still holds it.
void BattleServer::BeginReport(const Ref<Room>& room) { m_report = Here().TheServices().Make<BattleReport>(room); }

int BattleServer::BattleID() const { return m_report->battleId; }
void BattleServer::SetBattleID(int id) { m_report->battleId = id; }
std::string BattleServer::RoomName() const { return m_report->RoomName(); }

void BattleServer::Reaction(Message message, Params& parameters)
{
    if (message != Message::PrepareToEndBattle)
        return;
    m_report->battleResult = PickByValue<KV::BattleResult>(parameters);
    m_report->isCaptured = PickByValue<bool>(parameters);
    Log::Info(Format("[BattleServer] Message.PrepareToEndBattle, battleResult:{0}, isCaptured:{1}",
        m_report->battleResult, m_report->isCaptured));
}

void BattleServer::StartBattle(Ref<Room> room, Ref<VehicleUpgrades>, Ref<Settings>, bool isCreateRoom,
    bool roomWasFulled, std::function<void(bool)> result)
{
    // Comes first, as the form below takes the room name from the new report.
    BeginReport(room);
    // Stays false until an answer brings options, so those of an earlier battle don't pass for new
    // ones.
    m_options.loaded = false;
    Ref<Request> request = Manager::Instance().CreateRequest("/battle/start");
    request->Form = m_report->Fields(StartData(*room, isCreateRoom, roomWasFulled));
    // The report is captured on its own, so a late answer reaches the one it was asked for, even
    // if m_report has been replaced since.
    auto answered = [self = Ref<BattleServer>(*this), report = m_report, result](Response& answer) {
        if (!self)
            return;   // the battle is over
        if (!answer.HaveErrors)
            self->TakeStart(*report, answer);
        result(!answer.HaveErrors);
    };
    // One handler serves success and failure, and tells them apart by HaveErrors.
    Manager::StartAsyncRequest(request, answered, answered);
    if (m_rooms->IsMaster())
        TellQueueOfMaster();
}

Json BattleServer::StartData(const Room& room, bool isCreateRoom, bool roomWasFulled) const
{
    // A property that the room lacks counts as 0.
    auto property = [&](const char* key) { return room.Properties().Get(key).Or(0); };
    return Json::Object({
        {"room",
            Json::Object({{"name", room.Name()}, {"maxPlayers", room.MaxPlayers()}, {"isOpen", room.IsOpen()},
                {"isVisible", room.IsVisible()}, {"summary", room.Text()}})},
        {"map", NameOf(MapId(property(RoomKey::Map)))},
        {"mapId", property(RoomKey::Map)},
        {"player",
            Json::Object({{"teamId", m_mainData->PlayerListInfo().MyTeam()}, {"isVip", m_profile->IsVip()},
                {"isNewbie", m_profile->IsNewbie()}, {"level", m_profile->LevelCalculator().Level()}})},
        {"level", property(RoomKey::Level)},
        {"mode", property(RoomKey::Mode)},
        {"punVersion", "1.99"},
        {"protocolVersion", m_developmentData->PhotonVersion()},
        {"isCreateRoom", isCreateRoom},
        {"timeStarted", roomWasFulled ? 0 : -1},
    });
}

void BattleServer::TellQueueOfMaster()
{
    const RoomPlayer& me = m_rooms->Me();
    Tell(*m_battleEventQueue, Message::MasterSwitched,
        {m_masterChooser->GetFactorsValue(me), m_masterChooser->GetScores(me), "taked master"});
}

void BattleServer::TakeStart(BattleReport& report, const Response& answer)
{
    // An answer without an id leaves -1, and EndBattle then sends nothing.
    report.battleId = answer.Prefs->ValueInt("battleId", -1);
    m_options.loaded = answer.Prefs->Contains("options");
    // Without options in the answer the earlier object stays, and the flag is false.
    if (m_options.loaded)
        m_mapOptions = New<KV::MapOptions>(*answer.Prefs);
    m_botNames = New<KV::BotNames>(*answer.Prefs, *m_mainData);
}

Routine BattleServer::EndBattle(std::string disconnectCause, std::function<void(bool)> finished)
{
    m_log->Log("EndBattle, disconnectCause:{0}, battleResult:{1}", disconnectCause, int(m_report->battleResult));
    // Shared with the routine, which sets it when a good answer arrives.
    auto isReported = std::make_shared<bool>(false);
    // A battle without an id from the server isn't reported, and finished gets false.
    if (m_report->battleId >= 0)
    {
        // Run on the manager, so the report goes on even when this component goes away with its
        // scene.
        Run report = Manager::Instance().RunRoutine(BattleReport::End(m_report, disconnectCause, isReported));
        co_await report;
    }
    // The callback may be empty.
    if (finished)
        finished(*isReported);
}
}
