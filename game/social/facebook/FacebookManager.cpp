/*
 * Keeps the Facebook session for the hangar: it logs in, loads scores, checks permissions and
 * shares a link. OnInitComplete is reached from two sides, the library's start and the hangar's,
 * and goes on once both are ready. After that OnLoggedIn starts two separate routines, one that
 * loads and then sends scores, and one that compares the token with the network's own list.
 * UserId, AvatarUrl, CheckPermission and Post need no instance from their caller, as they look up
 * the library or the current manager themselves.
 */
#include "game/social/facebook/FacebookManager.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/tools/Game.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/social/hub/NetworkAnswers.h"
#include "game/social/hub/SocialSites.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FacebookManager)

namespace
{
using GraphReply = Reply<IFacebookSdk::Result>;

constexpr const char* autologinKey = "facebookAutologin";
constexpr const char* publishPermission = "publish_actions";

bool ListsPermission(const Json& answer, const FacebookManager::FacebookPermission& permission)
{
    // Each entry is turned into a FacebookPermission first, so name and status must both match:
    // publish_actions with the status "declined" doesn't count as publish_actions "granted".
    return std::ranges::count(answer["data"].Items(), permission, FacebookManager::FacebookPermission::From) > 0;
}
}

// Start-up

void FacebookManager::StepCreate()
{
    constexpr int early = 1;
    m_instance = Ref<FacebookManager>(this);
    // Without the library there is nothing to start, so the hangar event isn't even subscribed to.
    if (m_sdk)
        Dispatcher::Subscribe(EventId::AfterHangarInit, Bind<&FacebookManager::StartInit>(this), early);
}

void FacebookManager::StepStart()
{
    if (!m_sdk)
        return;
    AddSubscriber(m_ui.TheRef());
    if (m_sdk->IsInitialized())
        return OnInitComplete();
    // The library may answer after this object is gone, hence the test of self.
    m_sdk->Init([self = Ref<FacebookManager>(this)] {
        if (self)
            self->OnInitComplete();
    });
}

void FacebookManager::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::AfterHangarInit, Bind<&FacebookManager::StartInit>(this));
}

void FacebookManager::StartInit(EventId, const EventInfo&)
{
    // Set before the call, which would otherwise take the branch for a hangar that isn't ready.
    m_hangarInitialized = true;
    OnInitComplete();
}

/// Goes on once both the library and the hangar are ready.
void FacebookManager::OnInitComplete()
{
    // Both sides may call, and the steps below must run once.
    if (m_isInitialized)
        return;
    // The library came first: this tells the others so and leaves m_isInitialized unset, which
    // lets StartInit come back here later.
    if (!m_hangarInitialized)
        return Dispatcher::SendLocalEvent(EventId::AfterFacebookInitialized, EventInfo_SimpleEvent());
    if (!m_sdk->IsInitialized() || !HangarController::Instance())
        return;
    m_isInitialized = true;
    m_sdk->ActivateApp();
    // An existing session is used as it is. Otherwise the dialog opens unasked just for a player
    // who has activated the network before and has autologin on.
    if (m_sdk->IsLoggedIn())
        OnLoggedIn();
    else if (!IsFirstLogin() && IsAutologinUse())
        OnFacebookButtonClicked();
}

// Login

bool FacebookManager::IsFirstLogin() const { return !m_profile->SocialActivated(); }
bool FacebookManager::IsAutologinUse() { return Prefs::Int(autologinKey) != 0; }

void FacebookManager::SetAutologin(bool isOn)
{
    Prefs::Set(autologinKey, int(isOn));
    Prefs::Save();
}

void FacebookManager::OnFacebookButtonClicked()
{
    if (!m_sdk->IsLoggedIn())
        RunRoutine(LogIn());
}

Routine FacebookManager::LogIn()
{
    const GraphReply login;
    m_sdk->LogInWithReadPermissions(ReadPermissions(), login.Receiver());
    co_await Until(login);
    // An error leaves the autologin setting as it was, unlike a cancelled dialog, which switches
    // it off so that the next hangar doesn't ask again.
    if (!(*login).error.empty())
        co_return Log::Error("Facebook login error: " + (*login).error);
    if (!m_sdk->IsLoggedIn())
        co_return DisableAutologin();   // the player has cancelled
    EnableAutologin();
    OnLoggedIn();
}

void FacebookManager::OnLoggedIn()
{
    if (IsFirstLogin())
        ActivateFacebook();
    // Neither routine waits for the other, so their answers may come in any order.
    RunRoutine(LoadScores());
    RunRoutine(CheckPermissions());
}

std::string FacebookManager::UserId()
{
    // Looked up here because a static method has no m_sdk; it may be missing, which gives an empty
    // id.
    Ref<IFacebookSdk> sdk = Services::Project().Find<IFacebookSdk>();
    return sdk && sdk->IsLoggedIn() ? sdk->CurrentAccessToken()->userId : "";
}

std::string FacebookManager::AvatarUrl()
{
    // For the id "42" the address ends in "42/picture?type=square".
    return UserId().empty() ? "" : SocialSites::Instance().facebookGraph + UserId() + "/picture?type=square";
}

// Scores

Routine FacebookManager::LoadScores()
{
    constexpr int mostRetries = 4;
    while (true)
    {
        // A new reply for each pass, so that the wait is for this request and not for an answer
        // already received.
        const GraphReply scores;
        m_sdk->Get("/app/scores?fields=score,user{id,first_name}", scores.Receiver());
        co_await Until(scores);
        if ((*scores).error.empty())
        {
            // GetFriendsAppUsersIds reads its ids from this list, which is why it has none before
            // the first success.
            m_scores = ParseAnswer((*scores).text)["data"];
            break;
        }
        // The counter is a member and isn't reset here, so retries add up over several calls.
        // Starting from 0, four failures are retried and the fifth ends the routine, without the
        // event and without sending scores.
        if (m_scoresReceiveRetries >= mostRetries)
            co_return;
        Log::Warning("Main info load error: " + (*scores).error);
        ++m_scoresReceiveRetries;
    }
    Dispatcher::SendLocalEvent(EventId::AfterFacebookMainInfoLoaded, EventInfo_SimpleEvent());
    co_await SendScores();
}

std::vector<std::string> FacebookManager::GetFriendsAppUsersIds() const
{
    std::vector<std::string> ids;
    for (const Json& score : m_scores.Items())
        ids.push_back(TextIn(score["user"]["id"]));
    return ids;
}

Routine FacebookManager::SendScores()
{
    if (!m_sdk->IsLoggedIn())
        co_return;
    // Login asks for read permissions alone, so the right to publish is requested here, when it is
    // first needed.
    if (!m_sdk->CurrentAccessToken()->Allows(publishPermission))
    {
        Log::Info("Facebook: publish_actions permission required");
        const GraphReply login;
        m_sdk->LogInWithPublishPermissions({publishPermission}, login.Receiver());
        co_await Until(login);
        if (!(*login).error.empty())
            co_return Log::Error("Facebook: login with write permissions failed: " + (*login).error);
    }
    const std::string score = std::to_string(m_profile->LevelCalculator().Expa());
    // The callback captures nothing, so it doesn't matter whether this object still exists when
    // the answer comes.
    m_sdk->Post("/me/scores", {{"score", score}}, [](IFacebookSdk::Result result) {
        if (!result.error.empty())
            Log::Error("Facebook send scores failed: " + result.error);
    });
}

// Permissions

FacebookManager::FacebookPermission FacebookManager::FacebookPermission::From(const Json& entry)
{
    return {TextIn(entry["permission"]), TextIn(entry["status"])};
}

size_t FacebookManager::FacebookPermission::Hash() const
{
    constexpr size_t seed = 19, factor = 31;
    const std::hash<std::string> hash;
    // Multiplying between the two parts makes their order count: part hashes 2 and 3 give (589 +
    // 2) * 31 + 3 = 18324, swapped they give 18354. Overflow merely wraps, as size_t is unsigned.
    return (seed * factor + hash(Name)) * factor + hash(Status);
}

/// Logs out when the network has withdrawn what the token claims.
Routine FacebookManager::CheckPermissions()
{
    // Read before the request, because SendScores may obtain this permission during the wait. A
    // claim read afterwards could be newer than the list it is compared with, and the player would
    // be logged out for nothing.
    const bool claimsPublishing = m_sdk->CurrentAccessToken()->Allows(publishPermission);
    const GraphReply permissions;
    m_sdk->Get("/me/permissions", permissions.Receiver());
    co_await Until(permissions);
    // Parsed ahead of the error test, since the kind of error is read from the body too.
    const Json answer = ParseAnswer((*permissions).text);
    if (!(*permissions).error.empty())
    {
        Log::Error("Facebook: Get permissions failed: " + (*permissions).error);
        // Other failures, such as a lost connection, say nothing about the token and leave the
        // session alone.
        if (answer["error"]["type"].Text() != "OAuthException")
            co_return;
        Log::Warning("Facebook: API request error. Logout.");
        m_sdk->LogOut();
    }
    else if (claimsPublishing && answer["data"].IsList() && !ListsPermission(answer, {publishPermission, "granted"}))
    {
        // Reached just for a token that claimed the permission and an answer with a real list; an
        // unreadable answer isn't taken for a withdrawal.
        Log::Warning("Facebook: Some permissins (publish_actions) was revoked. Logout.");
        m_sdk->LogOut();
    }
}

void FacebookManager::CheckPermission(const FacebookPermission& permission, std::function<void(bool)> done)
{
    // Both arguments are copied into the callback, as the references may no longer be valid when
    // it runs.
    Services::Project().Get<IFacebookSdk>()->Get("me/permissions", [permission, done](IFacebookSdk::Result result) {
        Log::Info(result.text);
        done(ListsPermission(ParseAnswer(result.text), permission));
    });
}

// Sharing

void FacebookManager::Post()
{
    Ref<FacebookManager> manager = Instance();
    if (!manager || !manager->m_sdk || !manager->m_sdk->IsInitialized())
        return;
    // A player who isn't logged in gets the login alone; sharing then takes another call.
    if (manager->m_sdk->IsLoggedIn())
        manager->ShareLink();
    else
        manager->OnFacebookButtonClicked();
}

std::optional<FacebookManager::AppAddresses> FacebookManager::AddressesOf(Game game)
{
    static const std::map<Game, AppAddresses> apps = {
        {Game::Hullstorm, {"hullstorm", ""}}, {Game::Bastiel, {"bastiel", ""}}, {Game::Dustline, {"dustline", ""}}};
    // Flags are removed first, so a flagged value still finds its game. A game outside the table
    // gives nullopt, and ShareLink then does nothing.
    const auto app = apps.find(ClearGameFlags(game));
    return app == apps.end() ? std::nullopt : std::optional(app->second);
}

void FacebookManager::ShareLink()
{
    const std::optional<AppAddresses> app = AddressesOf(m_gameData->CurrentGame());
    if (!app)
        return;
    // Placed after the test above, whose early return would otherwise leave the UI locked.
    Event(Message::LockUI, {true});
    auto finish = [self = Ref<FacebookManager>(this)](IFacebookSdk::Result result) {
        // Unlocks before looking at the result, so cancelling and errors free the UI as well.
        if (self)
            self->Event(Message::LockUI, {false});
        const std::string postId = TextIn(ParseAnswer(result.text)["id"]);
        // A cancelled dialog is logged like an error, perhaps with an empty text. On success the
        // post's id may be missing: "12" is logged as "HS:12", an empty one as a plain success.
        if (result.isCancelled || !result.error.empty())
            Log::Info("HS: ShareLink Error: " + result.error);
        else
            Log::Info(postId.empty() ? "HS: ShareLink success!" : "HS:" + postId);
    };
    m_sdk->ShareLink(SocialSites::Instance().facebookCanvas + app->appNamespace, App::Product(), finish);
}
}
