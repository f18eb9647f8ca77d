/*
 * Uploads the player's profile to the game server and takes in the answer. SaveToServer builds the
 * JSON with PrepareForSave, sends it and hands both outcomes of the request to one local function,
 * which runs the caller's callback and then SaveFinished. An answer that carries a profile is
 * loaded into the client, and one without it confirms the upload. SaveFinished frees the way for
 * the next save and starts it at once if calls came in meanwhile.
 */
#include "game/data/profile/Profile.h"

#include "engine/scene/World.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
namespace
{
void Report(const std::string& data, const Http::Response& response)
{
    Http::Manager::Query query{{"clientData", data}, {"response", Secrets::Hidden(response.text)}};
    // A refused profile arrives in a request that itself succeeded, so the error is added only
    // where there is one.
    if (!response.error.empty())
        query.emplace_back("error", response.error);
    Http::Manager::ReportStats("profile", "savingFailed", query);
}
}

/// Only one save runs at a time. Calls during a save are answered together by the next one.
void Profile::SaveToServer(SaveCallback finished)
{
    KELDebug::Log(KELDebugSource::Logic, "SaveToServer");
    if (m_isSaveToServerActive)
    {
        // Three calls during one save lead to a single further save, and its response goes to all
        // three callbacks.
        m_isSaveToServerRequired = true;
        if (finished)
            m_awaitedSaveCallbacks.push_back(std::move(finished));
        return;
    }
    m_isSaveToServerActive = true;
    m_saved = PrepareForSave();
    std::string data = m_saved.Write();
    int64_t timestamp = CutLong(GameData::CurrentTimeStamp());
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/player/save");
    request->Form = {{"data", data}, {"timestamp", std::to_string(timestamp)},
        {"lastTimestamp", std::to_string(m_lastProfileSaveTimestamp)}};

    // The callback runs while the save still counts as active. A save that it asks for is
    // therefore queued, and SaveFinished starts it.
    auto end = [this, finished](Http::Response& response, bool success) {
        if (finished)
            World::Guard("a callback of the profile's save failed", this, [&] { finished(response, success); });
        SaveFinished(response, success);
    };
    Http::Manager::StartAsyncRequest(
        request,
        [this, end, data, timestamp](Http::Response& response) {
            const Json* profile = response.Data().Find("profile");
            if (!profile)
                m_lastProfileSaveTimestamp = timestamp;
            // With a profile in the answer this begins as false, and it stays so when LoadProfile
            // throws before the assignment.
            bool isGood = !profile;
            if (profile)   // an exception counts as a refused profile: the save must end either way
                World::Guard("the profile could not be loaded", this, [&] { isGood = LoadProfile(*profile); });
            if (!isGood)
            {
                m_logger->Error("Can't load profile! result: " + Secrets::Hidden(response.text));
                Report(data, response);
            }
            end(response, isGood);
        },
        [this, end, data](Http::Response& response) {
            m_logger->Warning("Save profile data fail: " + response.error);
            Report(data, response);
            end(response, false);
        });
}

void Profile::SaveFinished(Http::Response& response, bool success)
{
    m_isSaveToServerActive = false;   // before the callbacks run, because they may start another save
    // The waiting callbacks stay in their list here. They are answered by the first save that ends
    // without another call having come in.
    if (std::exchange(m_isSaveToServerRequired, false))
        return SaveToServer();
    // The list is emptied before the first callback runs, so a callback that saves again can add
    // only to a new list and not to the one being walked.
    for (const SaveCallback& finished : std::exchange(m_awaitedSaveCallbacks, {}))
        World::Guard("a callback of the profile's save failed", this, [&] { finished(response, success); });
}

Routine Profile::DelayerdSend()
{
    co_await Seconds(1);
    Event(Message::LockUI, {false});
    co_await NextFrame();
}

Json Profile::PrepareForSave() const
{
    auto listOf = [](const std::vector<int>& numbers) { return Json::List({numbers.begin(), numbers.end()}); };
    // The keys are positions written as text: the first product goes under "0".
    Json productions = Json::Object();
    for (size_t i = 0; i < m_individualProduct.size(); ++i)
        productions.Set(std::to_string(i), m_individualProduct[i]);
    Json statistics = Json::Object();
    for (const auto& [name, count] : m_battleStatistics->OverallBattleStats())
        statistics.Set(name, int64_t(count));

    // The statistics go in as a string that holds JSON, not as a nested object like the
    // productions.
    Json data = Json::Object({{"Gold", m_balance->Gold()}, {"Silver", m_balance->Silver()},
        {"DoubleExpTavro", listOf(m_doubleExpVehicles)}, {"CompletedTutorials", listOf(m_record.accomplishedTutorials)},
        {"IndividualProductions", productions}, {"OverallBattleStatisticsJson", statistics.Write()},
        {"LaunchesCount", m_record.launchesCount}, {"TutorialIndex", m_record.tutorialIndex}});
    // The names count from 1, so the step at index 0 is stored as "ClanTutorial1".
    for (size_t i = 0; i < m_record.clanTutorials.size(); ++i)
        data.Set("ClanTutorial" + std::to_string(i + 1), int(m_record.clanTutorials[i]));
    data.Set("Achievements", m_record.achievements);
    data.Set("LanguageIndex", int(m_localization->CurrentLanguage()));
    data.Set("GameMode", int(GameData::Mode()));
    return data;
}
}
