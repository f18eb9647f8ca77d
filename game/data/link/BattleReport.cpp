#include "game/data/link/BattleReport.h"

#include "engine/rooms/Room.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"

using namespace engine;
using namespace KV;

namespace Http
{
std::string BattleReport::RoomName() const { return m_room ? m_room->Name() : "null"; }

Ref<Request> BattleReport::CreateRequest(const std::string& path, const Json& data)
{
    if (m_battleController)
    {
        m_timeInBattle = int(m_battleController->TimeInBattleHost());
        m_timeInBattlePhoton = int(m_battleController->TimeInBattlePhoton());
    }
    Ref<Request> request = Manager::Instance().CreateRequest(path);
    request->Form = {{"roomName", RoomName()}, {"timestamp", std::to_string(int64_t(GameData::CurrentTimeStamp()))},
        {"timeInBattle", std::to_string(m_timeInBattle)}, {"timeInBattlePhoton", std::to_string(m_timeInBattlePhoton)}};
    if (battleId >= 1)
        request->Form.emplace_back("battleId", std::to_string(battleId));
    request->Form.emplace_back("json", data.Write());
    return request;
}

Json BattleReport::EndData(const std::string& disconnectCause) const
{
    OrderedMap<std::string, int>& statistics = m_battleStatistics->BattleStats();
    Json events = m_eventQueue ? m_eventQueue->GetDataEvents(true) : Json::List();
    if (events.Count() > 0)
        m_log->Verbose("EndBattle: send rest of battle events, count: {0}", int(events.Count()));
    return Json::Object({
        {"battleResult", int(battleResult)},
        {"isCaptured", isCaptured},
        {"isProperBattleEnd", statistics.Get("ProperEndBattle")},
        {"isPhotonDisconnect", statistics.Get("PhotonDisconnect")},
        {"isEnoughPlayers", m_battleController && m_battleController->IsEnoughPlayers()},
        {"disconnectCause", disconnectCause},
        {"events", events},
    });
}

Routine BattleReport::Post(Ref<Request>& request, const Json& data)
{
    request = CreateRequest("/battle/end", data);
    Request::WWWResultCallback ignored = [](Response&) {};
    return Request::Call(request, ignored, ignored);
}

Routine BattleReport::PostUntilAnswered(Ref<BattleReport> report, Json data)
{
    constexpr double interval = 15;   // seconds
    Ref<Request> request;
    do
    {
        co_await Seconds(interval);
        Routine post = report->Post(request, data);
        co_await post;
    } while (request->GetResponse()->IsLost);
}

Routine BattleReport::End(Ref<BattleReport> report, std::string disconnectCause, std::shared_ptr<bool> isReported)
{
    report->m_awards->SetIsWaitingForBattleEnd(true);
    // Collected now, since the battle may be gone after the wait. The server recognises events that it gets twice.
    Json data = report->EndData(disconnectCause);
    const Ref<IBattleEventQueue>& queue = report->m_eventQueue;
    if (queue && queue->IsWaitForAnswer())
        report->m_log->Log("Wait for answer in BattleEventQueue");
    while (queue && queue->IsWaitForAnswer())
        co_await NextFrame();

    Ref<Request> request;
    for (int tries = 4; tries > 0 && !*isReported; --tries)
    {
        Routine post = report->Post(request, data);
        co_await post;
        *isReported = !request->GetResponse()->HaveErrors;
    }
    if (*isReported)
        report->result->Load(*request->GetResponse()->Prefs, *report->m_awards, *report->m_advertisingController);
    else if (request->GetResponse()->IsLost)
        Manager::Instance().RunRoutine(PostUntilAnswered(report, std::move(data)));
    report->m_awards->SetBattleID(report->battleId);   // the result window shows it, also without an answer
    report->m_awards->SetIsWaitingForBattleEnd(false);
    if (*isReported)
        report->m_log->Log("Send battle end success");
    else
        report->m_log->Error("Battle result load failed!");
}
}
