/*
 * Runs the upload of a profile with two flags: one for a save under way, one for a save that must
 * follow it. Save gets the JSON from m_write, sends it and lets TakeAnswer judge the response,
 * which either confirms the upload or brings a profile for m_load. Then the caller's callback
 * runs, and after it SaveFinished, which repeats the save or answers the waiting callbacks. The
 * held version goes out with each upload and changes only after a confirmation or a loaded
 * profile.
 */
#include "game/data/profile/ProfileSaves.h"

#include "engine/scene/World.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
namespace
{
void Report(const std::string& data, const Http::Response& response)
{
    Http::Manager::Query query{{"clientData", data}, {"response", Secrets::Hidden(response.text)}};
    if (!response.error.empty())
        query.emplace_back("error", response.error);
    Http::Manager::ReportStats("profile", "savingFailed", query);
}

// Needs a callback that is set: Save tests its own, and puts no empty one in the waiting list.
void Answer(const IProfile::SaveCallback& finished, Http::Response& response, bool success)
{
    World::Guard("a callback of the profile's save failed", nullptr, [&] { finished(response, success); });
}
}

void ProfileSaves::Save(IProfile::SaveCallback finished)
{
    KELDebug::Log(KELDebugSource::Logic, "SaveToServer");
    if (m_isActive)
    {
        m_isRequired = true;
        if (finished)
            m_awaitedCallbacks.push_back(std::move(finished));
        return;
    }
    m_isActive = true;
    m_uploaded = m_write();
    std::string data = m_uploaded.Write();
    int64_t timestamp = CutLong(GameData::CurrentTimeStamp());
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/player/save");
    request->Form = {
        {"data", data}, {"timestamp", std::to_string(timestamp)}, {"lastTimestamp", std::to_string(m_heldVersion)}};

    auto end = [this, finished](Http::Response& response, bool success) {
        if (finished)
            Answer(finished, response, success);
        // Has to be reached on success and on failure alike: until it runs, m_isActive stays set
        // and further calls are only queued.
        SaveFinished(response, success);
    };
    Http::Manager::StartAsyncRequest(
        request,
        [this, end, data, timestamp](
            Http::Response& response) { end(response, TakeAnswer(response, data, timestamp)); },
        [this, end, data](Http::Response& response) {
            m_logger->Warning("Save profile data fail: " + response.error);
            Report(data, response);
            end(response, false);
        });
}

/// An answer without a profile confirms the one that was uploaded.
bool ProfileSaves::TakeAnswer(Http::Response& response, const std::string& uploaded, int64_t timestamp)
{
    // Say version 100 is held and the upload is stamped 250. A confirmation makes it 250, a loaded
    // profile stamped 300 makes it 300, and a refused one leaves it at 100.
    const Json* profile = response.Data().Find("profile");
    if (!profile)
        m_heldVersion = timestamp;
    else if (!TakeProfile(*profile))
    {
        m_logger->Error("Can't load profile! result: " + Secrets::Hidden(response.text));
        Report(uploaded, response);
        return false;
    }
    return true;
}

/// An exception counts as a refused profile: the save must end either way.
bool ProfileSaves::TakeProfile(const Json& envelope)
{
    bool isLoaded = false;
    World::Guard("the profile could not be loaded", nullptr, [&] { isLoaded = m_load(envelope); });
    // An envelope without a timestamp leaves the held version as it was.
    if (isLoaded)
        m_heldVersion = ExtractOrDefault(envelope, "timestamp", m_heldVersion);
    return isLoaded;
}

void ProfileSaves::SaveFinished(Http::Response& response, bool success)
{
    m_isActive = false;   // before the callbacks run, because they may start another save
    // RepeatRunning sets this flag too, without a callback. Those already waiting stay in the list
    // until a save ends with the flag clear.
    if (std::exchange(m_isRequired, false))
        return Save();
    for (const IProfile::SaveCallback& finished : std::exchange(m_awaitedCallbacks, {}))
        Answer(finished, response, success);
}
}
