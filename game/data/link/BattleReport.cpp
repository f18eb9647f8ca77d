/*
 * Builds the reports on a battle and gets the final one to the server. EndData describes the
 * outcome, Fields wraps it with room and times, and EndReports stores and sends the result.
 * KeepEarlyReport and End store under the same battleId, so the real end can replace the early
 * one, and m_hasEnded keeps an early report from undoing that.
 */
#include "game/data/link/BattleReport.h"

#include "engine/rooms/Room.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ILogger.h"
#include "game/data/link/EndReports.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Response.h"

using namespace engine;
using namespace KV;

namespace Http
{
std::string BattleReport::RoomName() const { return m_room ? m_room->Name() : "null"; }

WebFields BattleReport::Fields(const Json& data) const
{
    WebFields fields{{"roomName", RoomName()}, {"timestamp", std::to_string(int64_t(GameData::CurrentTimeStamp()))},
        {"timeInBattle", std::to_string(int(m_battleController->TimeInBattleHost()))},
        {"timeInBattlePhoton", std::to_string(int(m_battleController->TimeInBattlePhoton()))}};
    // An id of 0 or -1 leaves the field out.
    if (battleId >= 1)
        fields.emplace_back("battleId", std::to_string(battleId));
    fields.emplace_back("json", data.Write());
    return fields;
}

Json BattleReport::EndData(KV::BattleResult outcome, const std::string& disconnectCause, Json events) const
{
    OrderedMap<std::string, int>& statistics = m_battleStatistics->BattleStats();
    return Json::Object({
        {"battleResult", int(outcome)},
        {"isCaptured", isCaptured},
        {"isProperBattleEnd", statistics.Get("ProperEndBattle")},
        {"isPhotonDisconnect", statistics.Get("PhotonDisconnect")},
        {"isEnoughPlayers", m_battleController && m_battleController->IsEnoughPlayers()},
        {"disconnectCause", disconnectCause},
        {"events", std::move(events)},
    });
}

/// The server has the battle's events, but for the last seconds. A car may still appear when the battle has ended.
void BattleReport::KeepEarlyReport() const
{
    // Needs a battle that the server has registered, and does nothing once End has begun.
    if (battleId >= 0 && !m_hasEnded)
        m_endReports->Keep(
            battleId, Fields(EndData(KV::BattleResult::Defeat, "NormalDisconnectForUserRequest", Json::List())));
}

// The report comes by value so that the routine keeps it alive across its waits, and isReported is
// shared so that the caller can read the outcome afterwards.
Routine BattleReport::End(Ref<BattleReport> report, std::string disconnectCause, std::shared_ptr<bool> isReported)
{
    constexpr int mostTries = 4;
    // Set before the first wait, since a car that appears later would otherwise store a defeat
    // over the real result.
    report->m_hasEnded = true;
    report->m_awards->SetIsWaitingForBattleEnd(true);
    // Collected now, since the battle may be gone after the wait. The server recognises events that it gets twice.
    const Ref<IBattleEventQueue>& queue = report->m_eventQueue;
    Json events = queue ? queue->GetDataEvents(true) : Json::List();
    if (events.Count() > 0)
        report->m_log->Verbose("EndBattle: send rest of battle events, count: {0}", int(events.Count()));
    // Stored before the wait, so that the result is already kept if the game closes during it.
    report->m_endReports->Keep(
        report->battleId, report->Fields(report->EndData(report->battleResult, disconnectCause, std::move(events))));
    if (queue && queue->IsWaitForAnswer())
        report->m_log->Log("Wait for answer in BattleEventQueue");
    // Events already on their way get their answer before the end report goes out.
    while (queue && queue->IsWaitForAnswer())
        co_await NextFrame();

    EndReports::Listener take = [report, isReported](int battleId, Response& answer) {
        // An answer for another battle must not fill this result.
        if (battleId != report->battleId || answer.HaveErrors)
            return;
        report->result->Load(*answer.Prefs, *report->m_awards, *report->m_advertisingController);
        *isReported = true;
    };
    // Ends early on success: a good answer on the second try means two sends, no answer means
    // four.
    for (int tries = 0; tries < mostTries && !*isReported; ++tries)
    {
        Routine sending = report->m_endReports->Send(take);
        co_await sending;
    }
    report->m_awards->SetBattleID(report->battleId);   // the result window shows it, also without an answer
    report->m_awards->SetIsWaitingForBattleEnd(false);
    if (*isReported)
        report->m_log->Log("Send battle end success");
    else
    {
        report->m_log->Error("Battle result load failed!");
        // The same listener stays on, so a late answer still fills the result and the awards.
        report->m_endReports->KeepSending(take);
    }
}
}
