#include "game/data/link/EndReports.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/data/maps/IMapEntity.h"

using namespace engine;
using namespace KV;

namespace Http
{
namespace
{
constexpr const char* storeKey = "UnansweredBattles";
constexpr size_t mostReports = 20;   // as many battles of a player as the server keeps
constexpr int tooLarge = 413;   // an HTTP status

/// Returns whether the server may answer the same report otherwise at another time.
bool IsTemporary(Error error)
{
    return error == Error::INTERNAL_SERVER_ERROR || error == Error::INTERNAL_SERVERMAINTENANCE ||
        error == Error::PLAYER_UNKNOWN_TOKEN;
}

/// Returns whether the other reports would get no answer either. A proxy may answer for a server that is away.
bool IsServerAway(const Response& answer)
{
    constexpr int tooManyRequests = 429, ofTheServer = 500;
    return answer.IsLost || answer.HttpStatusCode == tooManyRequests || answer.HttpStatusCode >= ofTheServer;
}
}

void EndReports::StepStart()
{
    m_reports = Json::Parse(Prefs::Text(storeKey)).value_or(Json()).Items();
    m_sceneManager->AddSubscriber(*this);
    RunRoutine(SendThoseOfLastRun());
}

void EndReports::StepDestroy()
{
    if (m_sceneManager)
        m_sceneManager->RemoveSubscriber(*this);
}

void EndReports::Reaction(Message message, Params& parameters)
{
    if (message == Message::BattleResult)
        KeepSending({});   // the result window won't hear of an answer any more
    else if (message == Message::LoadMapComplete && PickByValue<IMapEntity>(parameters)->IsBattle())
        StopRoutines();   // an answer changes the cars, and a battle needs them as they are
}

void EndReports::Keep(int battleId, const WebFields& fields)
{
    std::erase_if(
        m_reports, [&](const Json& report) { return IsOfThisPlayer(report) && report["battleId"].Int() == battleId; });
    Json form = Json::Object();
    for (const auto& [name, value] : fields)
        form.Set(name, value);
    m_reports.push_back(Json::Object({{"server", m_serverList->ServerName()}, {"player", m_profile->ID()},
        {"battleId", battleId}, {"fields", std::move(form)}}));
    if (m_reports.size() > mostReports)
        m_reports.erase(m_reports.begin());
    Store();
}

void EndReports::KeepSending(Listener answered)
{
    StopRoutines();
    RunRoutine(SendAgain(std::move(answered)));
}

Routine EndReports::SendThoseOfLastRun()
{
    while (!m_profile->Inited())
        co_await NextFrame();
    Routine sending = Send({});
    co_await sending;
    sending = SendAgain({});
    co_await sending;
}

Routine EndReports::SendAgain(Listener answered)
{
    constexpr double pause = 5;   // seconds
    while (!m_reports.empty())
    {
        co_await Seconds(pause);
        Routine sending = Send(answered);
        co_await sending;
    }
}

Routine EndReports::Send(Listener answered)
{
    const std::vector<Json> reports = m_reports;
    for (const Json& report : reports)
    {
        if (!IsOfThisPlayer(report))
            continue;
        Ref<Request> request = Manager::Instance().CreateRequest("/battle/end");
        for (const auto& [name, value] : report["fields"].Members())
            request->Form.emplace_back(name, value.Text());
        Request::WWWResultCallback ignored = [](Response&) {};
        Routine call = Request::Call(request, ignored, ignored);
        co_await call;

        const Ref<Response> answer = request->GetResponse();
        if (answer->HttpStatusCode == tooLarge)
            LeaveOutEvents(report);
        else if (IsServerAway(*answer))
            co_return;
        else if (answer->Prefs && !IsTemporary(answer->ServerError))
            Remove(report);
        if (answered)
            answered(report["battleId"].Int(), *answer);
    }
}

bool EndReports::IsOfThisPlayer(const Json& report) const
{
    return report["server"].Text() == m_serverList->ServerName() && report["player"].Int() == m_profile->ID();
}

void EndReports::Remove(const Json& report)
{
    std::erase(m_reports, report);
    Store();
}

/// So that the battle is paid at the next try. The server has got most of its events while it was fought.
void EndReports::LeaveOutEvents(const Json& report)
{
    const auto stored = std::ranges::find(m_reports, report);
    if (stored == m_reports.end())
        return;
    Json& text = stored->At("fields").At("json");
    Json data = Json::Parse(text.Text()).value_or(Json());
    data.Set("events", Json::List());
    text = data.Write();
    Store();
}

void EndReports::Store() const
{
    Prefs::Set(storeKey, Json::List(m_reports).Write());
    Prefs::Save();
}
}
