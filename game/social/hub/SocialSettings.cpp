/*
 * Decides which social service is current and announces when the question of a login is settled.
 * The services found on the hub's object report their start and their logins through actions; a
 * failed one is dropped, and a browser portal is kept apart from the list. AfterWebPlatformDefined
 * goes out once all of them have started with nobody logged in, on a login, or when a timer runs
 * out, with a flag that holds back repeats. Rewarded actions go to the game server first, then the
 * profile is saved, and only then is the action recorded locally.
 */
#include "game/social/hub/SocialSettings.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Class.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/social/SocialInitializationState.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/social/hub/NetworkAnswers.h"
#include "game/social/hub/ScreenTrace.h"
#include "game/social/hub/SocialService.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/web/WebTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SocialSettings)

// Log lines. Those of the start also appear on the screen.

namespace
{
using Level = ILogger::LogLevel;
const std::string hubPrefix = "[SocialSettings] ";

void TraceStep(ILogger& log, const std::string& line) { Trace(log, Level::Verbose, line, hubPrefix + line); }

// Logs the run-time class of the service, as typeid of a reference to a polymorphic object gives
// the derived type.
void TraceService(ILogger& log, const ISocialService& service)
{
    const std::string line = hubPrefix + "Add " + Class::Of(typeid(service)).Name();
    Trace(log, Level::Verbose, line, line);
}

void TraceAnswer(ILogger& log, const ISocialService& service, SocialInitializationState state)
{
    TraceStep(log,
        Format("OnSocialInitialized: socialService == {0}; initializationState == {1}", service.Description(), state));
    // Written ahead of the removal itself, which OnSocialInitialized does after this call.
    if (state == SocialInitializationState::Error)
        TraceStep(log, Format("OnSocialInitialized: initializationState == {0}; services.Remove", state));
}

// The verdict is passed in and not taken from the two local totals, because it also counts the
// portal, which may be absent from the list.
void TraceSettled(ILogger& log, const std::vector<Ref<ISocialService>>& services, bool isSettled)
{
    bool initialized = true, loggedIn = false;
    for (const Ref<ISocialService>& service : services)
    {
        // Both values are running totals. If the first service has started and the second has not,
        // the lines show initialized as true and then false.
        initialized = initialized && service->IsInitialized();
        loggedIn = loggedIn || service->IsLoggedIn();
        TraceStep(log,
            Format("OnSocialInitialized: initialized: {0}; service.IsInitialized: {1}; loggedIn: {2}; "
                   "service.IsLoggedIn: {3}",
                initialized, service->IsInitialized(), loggedIn, service->IsLoggedIn()));
    }
    const std::string condition = "OnSocialInitialized. if (initialized && !loggedIn).";
    if (isSettled)
        Trace(log, Level::Log, condition + "Dispatcher.Send(EventId.AfterWebPlatformDefined",
            hubPrefix + "All Initialized Success");
    else
        Trace(log, Level::Log, condition + "FALSE ", hubPrefix + "All Initialized Unsuccess");
}

// The argument tells whether the timer is the one to send the event, so it must be worked out
// before SendPlatformDefined sets the flag.
void TraceTimer(ILogger& log, bool decides)
{
    TraceStep(log, "Initializing By Timer");
    if (decides && log.IsVerboseEnabled())
        TraceOnScreen(hubPrefix + "AfterWebPlatformDefined");
}
}

// Life

void SocialSettings::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields.Operation("SetPlatform", this, &SocialSettings::SetPlatformByName);
    // The explicit template arguments pick the overload that takes text; the name alone would be
    // ambiguous.
    fields.Operation<SocialSettings, std::string>("ReportSocialActivity", this, &SocialSettings::ReportSocialActivity);
}

void SocialSettings::StepCreate()
{
    m_logger->Verbose("StepCreate");
    // The current service is dereferenced without a test elsewhere, so a bare one is put in place
    // before anything else can ask for it.
    m_service = New<SocialService>();
    for (const Ref<ISocialService>& service : Here().GetAll<ISocialService>())
    {
        TraceService(*m_logger, *service);
        AddService(service);
    }
    App::FocusGained->Add(Bind<&SocialSettings::FocusGained>(this));
}

// Pass a service once only, as the list isn't searched for duplicates. From here on its start
// counts towards settling the login question.
void SocialSettings::AddService(const Ref<ISocialService>& service)
{
    m_services.push_back(service);
    Listen(*service);
}

// Kept apart from AddService so that a portal can be heard without joining the list of services.
void SocialSettings::Listen(ISocialService& service)
{
    service.InitializationFinished().Add(Bind<&SocialSettings::OnSocialInitialized>(this));
    service.LoginSucceed().Add(Bind<&SocialSettings::OnSocialLogin>(this));
    service.LogoutSucceed().Add(Bind<&SocialSettings::OnSocialLogout>(this));
}

void SocialSettings::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_localization->AddSubscriber(*this);
    AddSubscriber(m_localization.TheRef());
    AddSubscriber(m_ui.TheRef());
    WebTools::Init(*m_localization);
    if (IsWebPlatform())
        SetPlatform(WebTools::GetPlatform());
    // Comes after SetPlatform because the routine looks at m_portal to choose how long to wait.
    StartTimerUnconditionalInitialization();
}

void SocialSettings::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_localization)
        m_localization->RemoveSubscriber(*this);
}

// The portals of browser builds

bool SocialSettings::IsWebPlatform() const { return WebTools::HasPage(); }

// Text that names no platform becomes Undefined, which SetPlatform logs and then ignores.
void SocialSettings::SetPlatformByName(std::string platform)
{
    SetPlatform(Parse<SocialPlatform>(platform).value_or(SocialPlatform::Undefined));
}

void SocialSettings::SetPlatform(SocialPlatform platform)
{
    // These are the class names under which the components are created, so they must match the
    // registered classes.
    static const std::map<SocialPlatform, const char*> classes = {{SocialPlatform::Facebook, "Facebook"},
        {SocialPlatform::Vkontakte, "VKManager"}, {SocialPlatform::Odnoklassniki, "Odnoklassniki"},
        {SocialPlatform::Mail, "Moimir"}};
    m_logger->Log("Got platform {0}", platform);
    // The first portal stays: a later call changes nothing, nor does a platform without a class
    // here.
    if (m_portal || !classes.contains(platform))
        return;
    // Facebook has one service for all builds, which may be there already.
    m_portal = platform == SocialPlatform::Facebook ? GetSocialService(platform) : nullptr;
    // A Facebook service taken from the list was subscribed to in AddService. Only a newly created
    // component still needs Listen, otherwise its events would reach the hub twice.
    if (!m_portal)
    {
        m_logger->Log("Adding the portal's service {0}", classes.at(platform));
        m_portal = Here().Add(classes.at(platform)).As<ISocialService>();
        Listen(*m_portal);
    }
    // The portal becomes current before its login. m_platform stays as it is until OnSocialLogin,
    // so IsLoggedIn doesn't change yet.
    m_service = m_portal;
}

// Whether somebody is logged in

/// A network that never answers must not keep the game from starting.
Routine SocialSettings::InitializeUnconditionally()
{
    constexpr double longestWait = 15;
    // With no service and no portal there is no answer to wait for, so the wait is 0 seconds; a
    // single one of either makes it 15.
    co_await Seconds(m_services.empty() && !m_portal ? 0 : longestWait);
    TraceTimer(*m_logger, !m_isPlatformDefined);
    SendPlatformDefined();
}

void SocialSettings::SendPlatformDefined()
{
    // The exchange returns the old flag, so the first call sends and later ones don't, until a
    // login or SetAfterWebPlatformDefinedSended clears it.
    if (!std::exchange(m_isPlatformDefined, true))
        Dispatcher::SendLocalEvent(EventId::AfterWebPlatformDefined, EventInfo_SimpleEvent());
}

void SocialSettings::OnSocialInitialized(ISocialService& service, SocialInitializationState state)
{
    TraceAnswer(*m_logger, service, state);
    // A failed network must leave before the check below, or it would hold back the event until
    // the timer. Suppose A has started without a login and B reports an error: B is erased, A
    // alone passes, and the event goes out.
    if (state == SocialInitializationState::Error)
        std::erase(m_services, Ref<ISocialService>(service));
    const bool isSettled = IsNobodyLoggedIn();
    TraceSettled(*m_logger, m_services, isSettled);
    if (isSettled)
        SendPlatformDefined();
}

/// Returns whether all networks have started and none has the player logged in. The portal's page may still log him in.
bool SocialSettings::IsNobodyLoggedIn() const
{
    auto knowsNobody = [](const Ref<ISocialService>& service) {
        return service->IsInitialized() && !service->IsLoggedIn();
    };
    // An empty list passes, so when the last service has failed and there is no portal, nobody
    // counts as logged in. A logged-in service makes this false; OnSocialLogin sends the event in
    // that case.
    return std::ranges::all_of(m_services, knowsNobody) && (!m_portal || knowsNobody(m_portal));
}

// The service must have a SocialNetworkInfo by the time it fires LoginSucceed, since the platform
// is read from it without a test.
void SocialSettings::OnSocialLogin(ISocialService& service)
{
    Trace(*m_logger, Level::Log, "OnSocialLogin", hubPrefix + "OnSocialLogin: " + service.Description());
    m_service = Ref<ISocialService>(service);
    m_platform = service.SocialNetworkInfo()->Platform;
    if (m_platform == SocialPlatform::Odnoklassniki)
        Event(Message::SettingsChanged, {GameSettingsParameter::Language, 0});
    m_isPlatformDefined = false;   // each login announces it anew
    // Sent after the service and the platform are set, so that whoever hears the event can already
    // read both.
    SendPlatformDefined();
    m_loginSucceed();
    // A login during a battle skips the save and with it the two messages that SaveToServer sends.
    if (!m_sceneManager->InBattle())
        RunRoutine(SaveToServer());
}

Routine SocialSettings::SaveToServer()
{
    // Checks once a frame until the DataInited message has arrived. The flag isn't cleared again,
    // so later logins save without this wait.
    while (!m_dataInited)
        co_await NextFrame();
    // The callback holds a reference that keeps the hub alive until the answer comes.
    // PlatformUserPreLoginned goes out ahead of PlatformUserLoginned.
    m_profile->SaveToServer([self = Ref<SocialSettings>(*this)](Http::Response&, bool) {
        self->Event(Message::PlatformUserPreLoginned);
        self->Event(Message::PlatformUserLoginned);
    });
}

void SocialSettings::OnSocialLogout()
{
    // A fresh bare service keeps the pointer valid. It and the platform are replaced before
    // LogoutSucceed fires, so listeners already see a player who is logged out.
    m_service = New<SocialService>();
    m_platform = SocialPlatform::Undefined;
    m_logoutSucceed();
    m_isHangarReloadRequired = true;
    Event(Message::PlatformUserLogout);
    m_sceneManager->GoToLoadingScene();
}

// What others ask

SocialPlatform SocialSettings::CurrentRegionSocial() const
{
    // Any language but Russian leads to Facebook; whether that network is available isn't
    // considered.
    bool isRussian = m_localization->CurrentLanguage() == SystemLanguage::Russian;
    return isRussian ? SocialPlatform::Vkontakte : SocialPlatform::Facebook;
}

Ref<ISocialService> SocialSettings::GetSocialService(SocialPlatform platform) const
{
    // Services without network info are skipped and the first match wins. Only the list is
    // searched, so a portal created by SetPlatform isn't found and IsAvailable is false for it.
    for (const Ref<ISocialService>& service : m_services)
        if (Ref<SocialNetworkInfo> network = service->SocialNetworkInfo(); network && network->Platform == platform)
            return service;
    return {};
}

bool SocialSettings::HasJoined() const { return std::ranges::count(m_profile->SocialActivity(), SocialAction::joined); }

bool SocialSettings::SocialJoined() const
{
    // Needs a network behind the current service as well as the recorded action: a player who
    // joined earlier but is now on the bare service counts as not joined.
    const bool joined = m_service->SocialNetworkInfo() && HasJoined();
    m_logger->Log("[SocialSettings] SocialJoined.get: {0}", joined);
    return joined;
}

bool SocialSettings::SocialAwarded() const { return m_profile->SocialActivated(); }

bool SocialSettings::IsRewardOffered() const
{
    // On Steam the player can't be sent to a group, but one who has already joined is still
    // offered the reward. Once it has been awarded, the offer ends in both cases.
    const bool hasGroup = IsAvailable(SocialPlatform::Facebook) || IsAvailable(SocialPlatform::Vkontakte);
    const bool canJoin = hasGroup && !m_ui->IsSteam();
    return !SocialAwarded() && (canJoin || SocialJoined());
}

// Actions that the game server rewards

void SocialSettings::ReportSocialActivity(std::string action)
{
    // Text that names no known action causes a warning and no request.
    if (std::optional<SocialAction> known = Parse<SocialAction>(action))
        ReportSocialActivity(*known);
    else
        Log::Warning("there is no social action named " + action);
}

void SocialSettings::ReportSocialActivity(SocialAction action)
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/player/socialActivity");
    request->Form.emplace_back("action", NameOf(action));
    m_logger->Log("[SocialSettings] ReportSocialActivity(): request:{0}", Secrets::Hidden(request->Url));
    // Two requests run in sequence: the report, then a save of the profile. The first answer's
    // text is copied into the inner callback, because the response is only a reference there, and
    // both callbacks keep the hub alive.
    Http::Manager::StartAsyncRequest(request, [self = Ref<SocialSettings>(*this), action](Http::Response& response) {
        self->m_profile->SaveToServer(
            [self, action, answer = response.text](Http::Response&, bool) { self->OnReported(action, answer); });
    });
}

void SocialSettings::OnReported(SocialAction action, const std::string& answer)
{
    m_logger->Log("[SocialSettings] ReportSocialActivity(): Response->delegate:{0}", action);
    m_logger->Log("[SocialSettings] ReportSocialActivity(): result:{0}", Secrets::Hidden(answer));
    // May add an action that is in the list already. HasJoined only asks whether the count is
    // above zero, so repeats don't alter its result.
    m_profile->SocialActivity().push_back(action);
    m_service->UpdateSocialActivity();
}

void SocialSettings::OpenGroup(SocialPlatform platform)
{
    static const std::map<SocialPlatform, const char*> keys = {
        {SocialPlatform::Vkontakte, "vk"}, {SocialPlatform::Facebook, "fb"}};
    auto key = keys.find(platform);
    // Platforms other than VK and Facebook have no group key here, so the request is dropped
    // silently.
    if (key == keys.end())
        return;
    Log::Info("HS: JoineGroup, GetSocialService(): " + m_service->Description());
    const Json* group = GameData::options->socialGroups.Find(key->second);
    // A missing key and an empty id are treated alike: a warning, and no page is opened.
    if (!group || TextIn(*group).empty())
        return m_logger->Warning("there is no group of the game at {0}", platform);
    const SocialSites& sites = SocialSites::Instance();
    // The id is appended directly to the site's address, which therefore has to end with a slash.
    m_webPageManager->OpenURL((platform == SocialPlatform::Vkontakte ? sites.vk : sites.facebook) + TextIn(*group));
    m_isAppPageOpened = true;
}

void SocialSettings::FocusGained()
{
    // Clears the mark as it reads it, so one opened page leads to one update; gaining focus at
    // other times does nothing.
    if (std::exchange(m_isAppPageOpened, false))
        UpdateSocialActivity();
}

void SocialSettings::UpdateSocialActivity()
{
    m_logger->Log("[SocialSettings] UpdateSocialActivity(): joined:{0}", HasJoined());
    // A first join needs a network behind the current service. Without that, a confirmed email
    // still lets the report through; with neither, the method stops here.
    const bool isNew = !HasJoined() && m_service->SocialNetworkInfo();
    if (!isNew && !m_profile->PlayerEmailConfirmed())
        return;
    m_logger->Log("[SocialSettings] UpdateSocialActivity(): {0}", isNew ? "if 1" : "if 2");
    ReportSocialActivity(SocialAction::joined);
    Event(Message::SocialEnableButton);
}

// Messages

/// Returns whether the player is logged in through Facebook, VK or Odnoklassniki.
static bool CanPost(ISocialService& service)
{
    const auto network = service.SocialNetworkInfo();
    // The bare service has no network info and fails the first test.
    return network && network->Platform != SocialPlatform::Mail && network->Platform != SocialPlatform::Undefined;
}

// Sets off the hub's work from bus messages. DataInited releases a waiting SaveToServer, and the
// join button's parameters must carry a SocialPlatform besides the key. A screenshot post that the
// current service can't take opens the social window instead.
void SocialSettings::Reaction(Message message, Params& parameters)
{
    if (message == Message::DataInited)
        m_dataInited = true;
    else if (message == Message::Button && PickByValue<ButtonKey>(parameters) == ButtonKey::SocialAward)
    {
        m_logger->Log("[SocialSettings] ButtonKey.SocialAward, Call ReportSocialActivity(SocialAction.getReward)");
        ReportSocialActivity(SocialAction::getSocialReward);
    }
    else if (message == Message::Button && PickByValue<ButtonKey>(parameters) == ButtonKey::SocialJoin)
        OpenGroup(PickByValue<SocialPlatform>(parameters));
    else if (message == Message::LanguageChanged)
        WebTools::Init(*m_localization);
    else if (message == Message::PlatformScreenshotPost && !CanPost(*m_service))
        Event(Message::LayoutRequest, {VNPage::Social, true});
}
}
