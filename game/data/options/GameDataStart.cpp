/*
 * Loads the game server's options and takes the player on to the loading scene. ReceiveServerData
 * sends the request, then HasArrived and TakeAnswer judge the answer; TakeAnswer lets ReadAnswer
 * check the version, set the clock, fill the profile and pass the options to an OptionsReader.
 * Only then do the clock's timer, the saving of the profile, the change of scene and the login
 * follow. The shared m_serverDataReceived guards against a second start.
 */
#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/options/OptionsReader.h"
#include "game/data/options/SystemInfo.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/IMailRuData.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

// The start-up sequence from the game server's options to the hangar. Any failure is shown to the player and ends it.
namespace KV
{
Routine GameData::ReceiveServerData()
{
    while (!m_assetBundlesLoader->Loaded())
        co_await NextFrame();
    m_logger->Log("ReceiveServerData!");
    if (*m_serverDataReceived)
    {
        m_logger->Warning("Server data already received! Break double loading!");
        co_return;
    }

    Ref<Http::Request> request = MakeOptionsRequest();
    if (!request)
        co_return CriticalError("UI_MB_NTPConnectionError");
    // Neither handler does anything, because success and failure are both judged from the response
    // after the wait.
    auto goOn = [](Http::Response&) {};
    co_await Http::Request::Call(request, goOn, goOn);
    if (*m_serverDataReceived)
        co_return;   // several services can ask for the start, and another one's answer came first
    if (!HasArrived(*request->GetResponse()) || !TakeAnswer(*request->GetResponse()))
        co_return;

    m_clock->isRunning = true;
    m_profile->SetLastVisit(0);
    CallEvery(0, 1, [this] { GameTimerTick(); });
    // Set before the event and the wait for the profile, so another start ends at one of the
    // checks above instead of loading twice.
    m_serverDataReceived = true;
    Dispatcher::Send(EventId::ServerDataReceived, EventInfo_SimpleEvent(), EventTargetType::Local);

    // Empty until the answer comes, then true or false. The callback shares ownership, so the
    // value lives as long as either side needs it.
    auto isSaved = std::make_shared<std::optional<bool>>();
    m_profile->SaveToServer([isSaved](Http::Response&, bool success) { *isSaved = success; });
    co_await Until([&isSaved] { return isSaved->has_value(); });
    if (!isSaved->value())
    {
        m_logger->Error("Can't load profile from server!");
        co_return CriticalError("UI_MB_ServerDataError");
    }
    m_profile->SetLaunchesCount(m_profile->LaunchesCount() + 1);
    m_sceneManager->GoToLoadingScene();
    Event(Message::Login);
    TellOfDamage();
}

/// Names the stored files that were damaged: those of this program, and those of the player's own server.
void GameData::TellOfDamage()
{
    std::vector<std::string> restored, begunAnew, sentences;
    // Text that doesn't parse is replaced by an empty Json, so the other list can still be shown.
    // Each entry's path is cut to its file name: "/data/a.json" appears as "a.json".
    const Json ownServer = Json::Parse(App::Setting("damagedFiles")).value_or(Json());
    for (const Json& list : {StoredJson::Reported(), ownServer})
        for (const Json& damage : list.Items())
            (damage["isRestored"].Bool() ? restored : begunAnew)
                .push_back(std::filesystem::path(damage["file"].Text()).filename());
    if (!restored.empty())
        sentences.push_back(m_localization->Localize("UI_MB_FilesRestored", Join(restored, ", ")));
    if (!begunAnew.empty())
        sentences.push_back(m_localization->Localize("UI_MB_FilesBegunAnew", Join(begunAnew, ", ")));
    if (sentences.empty())
        return;
    Tell(*m_ui, Message::MessageBox,
        {MessageBoxType::Notification, "UI_MB_DamagedFiles_Title", Join(sentences, "\n"), "UI_OK"});
}

/// Logs the exception and returns null when the request can't be made.
Ref<Http::Request> GameData::MakeOptionsRequest() const
{
    m_httpLogger->Log("Load options from {0}", Http::Manager::Instance().server);
    try
    {
        Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/options/load");
        request->Form.emplace_back("SystemInfo", SystemInfo::Collect().ToJson().Write());
        if (m_mailRuData)
            request->Form.emplace_back("currency", m_mailRuData->Currency());
        return request;
    }
    catch (const std::exception&)
    {
        m_logger->Warning("0. Receive Error: " + m_localization->Localize("NTPConnectionError"));
        Log::Exception("the request for the options can't be made");
        return {};
    }
}

/// Returns false when the request failed or the server refused it.
bool GameData::HasArrived(const Http::Response& answer)
{
    // Logs the reason, shows the text and returns false, so a case can end in one statement. The
    // numbers that begin the reasons tell the cases apart in the log: 1 is HTTP status 502, 2 a
    // ban, 4 another server error.
    auto fail = [this](const std::string& reason, const std::string& text) {
        m_logger->Warning(reason);
        CriticalError(text);
        return false;
    };
    // Asked first, so the text is only processed when it will be logged. It can contain the
    // session token, hence Secrets::Hidden.
    if (m_httpLogger->IsVerboseEnabled())
        m_httpLogger->Verbose("Loaded data " + Secrets::Hidden(answer.text));
    // A lost answer can be tried again: Yes in this box makes TakeBoxResult run ReceiveServerData
    // once more. The box of CriticalError leads only to quitting.
    if (answer.IsLost)
    {
        m_httpLogger->Error(answer.error);
        Tell(*m_ui, Message::MessageBox,
            {MessageBoxType::Reconnect, "UI_MB_CriticalError", "UI_MB_RetryConnectQuestion", "UI_Yes", "UI_No"});
        return false;
    }
    if (answer.HttpStatusCode == 502)
        return fail("1. Receive Error: " + m_localization->Localize("ServerUnavailable"), "UI_MB_ServerUnavailable");
    switch (answer.ServerError)
    {
    case Http::Error::NO_ERROR:
        return true;
    case Http::Error::PLAYER_BANNED:
        return fail("2. Receive Error: " + m_localization->Localize("lblBannedMsg"), "UI_MB_BannedMsg");
    case Http::Error::INTERNAL_SERVERMAINTENANCE:   // Http::Response has already shown the box
        m_logger->Warning("3. Receive Error: " + m_localization->Localize("lblMaintenanceMsg"));
        return false;
    default:
        m_logger->Warning("Error from server {0}", answer.ServerError);
        const std::string reason = m_localization->Localize(NameOf(answer.ServerError));
        return fail("4. Receive Error: " + reason, m_localization->Localize("UI_MB_ReceiveError", reason));
    }
}

// Turns an exception from ReadAnswer, such as the one OptionsReader throws for an invalid game
// mode, into a message and false, so it doesn't leave the start-up routine.
bool GameData::TakeAnswer(const Http::Response& answer)
{
    try
    {
        return ReadAnswer(answer);
    }
    catch (const std::exception& error)
    {
        Http::Manager::ReportException("GameData.ReceiveServerData", error);
        Log::Exception("the game server's options can't be read");
        CriticalError("UI_MB_ServerDataError");
        return false;
    }
}

bool GameData::ReadAnswer(const Http::Response& answer)
{
    const Json& data = answer.Data();
    // Returns true after logging the missing key and telling the player, so the chain of checks
    // below stops at the first gap. shownAs changes only the name in the log.
    auto lacks = [&](const char* key, const char* shownAs = nullptr) {
        if (data.Find(key))
            return false;
        m_logger->Error("'{0}' key in loaded options not found, options: {1}", shownAs ? shownAs : key,
            Secrets::Hidden(answer.text));
        CriticalError("UI_MB_ServerDataError");
        return true;
    };
    // The version is judged before the other keys are looked for, so an outdated build is told to
    // update even if the rest of the answer is incomplete.
    if (lacks("version", "Version") || !CheckVersion(data["version"]) || lacks("time") || lacks("location") ||
        lacks("playerId") || lacks("options"))
        return false;

    SetClock(ExtractOrDefault(data, "time", int64_t(0)));
    m_profile->SetCountryCode(Lower(ExtractOrDefault(data["location"], "country_code", "")));
    m_profile->SetID(ExtractOrDefault(data, "playerId", 0));
    m_profile->SetPlayerPrivilege(ExtractOrDefault(data, "playerPrivilege", 0));
    Http::Manager::Instance().sessionToken = ExtractOrDefault(data, "token", "");
    m_profile->SetPlayerLicense(ExtractOrDefault(data, "eula", false));

    if (LoadServerOptions(data["options"]))
        return true;
    m_logger->Error("'options' load error, options: {0}", Secrets::Hidden(answer.text));
    CriticalError("UI_MB_ServerDataError");
    return false;
}

/// Returns false when this build is too old to go on.
bool GameData::CheckVersion(const Json& version)
{
    // "0" stands for no version and is stored as empty text, which switches off the comparison
    // further down.
    std::string newest = ExtractOrDefault(version, "version", "0");
    options->version = newest == "0" ? "" : newest;
    options->importantUpdate = ExtractOrDefault(version, "important", 0) == 1;
    options->marketURL = ExtractOrDefault(version, "market", "");

    Params box{MessageBoxType::IncorrectVersion, "UI_MB_ApplicationTitleUpdate", "UI_MB_ApplicationIncorrectVersion",
        "UI_Update"};
    if (options->importantUpdate)
    {
        Tell(*m_ui, Message::MessageBox, box);
        Tell(*m_ui, Message::VersionMatches, {false});
        m_logger->Error("ImportantUpdate!");
        // Makes a further ReceiveServerData stop at its first check, so this build doesn't go on
        // to load the options.
        m_serverDataReceived = true;
        return false;
    }
    // A difference in either direction counts: with "2.1" on the server, both "2.0" and "2.2" get
    // the box.
    bool isOther = !options->version.empty() && options->version != m_developmentData->Version();
    if (isOther && Prefs::Int("VersionCompared") == 0)   // once for each installation
    {
        // The second button lets the player go on without the update; the box for an important
        // update has just the one button.
        box.emplace_back("UI_OK");
        Tell(*m_ui, Message::MessageBox, box);
        Prefs::Set("VersionCompared", 1);
    }
    Tell(*m_ui, Message::VersionMatches, {true});
    return true;
}

bool GameData::LoadServerOptions(const Json& all)
{
    Ref<OptionsReader> reader = Here().TheServices().Make<OptionsReader>();
    if (!reader->Read(all))
        return false;

    if (all["PhotonSettings"].IsObject())
    {
        constexpr int sendsPerSecond = 40, statesPerSecond = 20;
        // Not awaited, so the start goes on while the regions are pinged. It follows Read, which
        // puts the server's options in place.
        RunRoutine(PhotonRegionsCheck());
        m_rooms->SetRates(sendsPerSecond, statesPerSecond);
    }
    // Goes out before ReceiveServerData sets m_serverDataReceived and sends its own event. It also
    // carries the results that the reader keeps outside GameOptions.
    Event(Message::ServerDataReceived,
        {ServerDataType::SummaryData, all["TavroSlots"], reader->Catalogue(), all["DailyBonus"],
            reader->SocialActivationReward()});
    return true;
}
}
