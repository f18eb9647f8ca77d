/*
 * Connects the game's social network layer to the Facebook library: start-up, login, the player's
 * name, the game's page, prices, payments and purchase reports. StartNetwork leads to
 * OnInitComplete, which stops there without a token, and otherwise resumes the session or opens
 * the login. Both ways end in FinishLogin, which fetches the name and then looks up the page.
 * Requests are answered later, so the routines wait on a Reply before they read it. During a
 * battle the page lookup is put off until server data arrives.
 */
#include "game/social/facebook/Facebook.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/AnaliticTypeEvent.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/social/facebook/FacebookManager.h"
#include "game/social/hub/ScreenTrace.h"
#include "game/social/hub/SocialSites.h"

using namespace engine;

namespace KV::SocialNetworks
{
ENGINE_CLASS(Facebook)

// Log lines

namespace
{
void TraceLogin(ILogger& log, bool isLoggedIn)
{
    log.Log("[Facebook] Login Callback");
    if (!isLoggedIn)
        return log.Warning("[Facebook] Login failed!");
    log.Log("[Facebook] IsLoggined");
    if (log.IsVerboseEnabled())
        TraceOnScreen("[Facebook] IsLoggined");
}

void TracePlayer(ILogger& log, const std::string& error, bool inBattle)
{
    log.Log("[Facebook] FB.API(/ me ? fields = first_name, last_name, HttpMethod.GET, graphResult =>");
    if (!error.empty())
        return log.Verbose(
            "[Facebook] if NOT  (string.IsNullOrEmpty(graphResult.Error)); graphResult.Error: {0}", error);
    log.Log("[Facebook] if (string.IsNullOrEmpty(graphResult.Error))");
    if (inBattle)
        Trace(log, ILogger::LogLevel::Verbose, "[Facebook] if (m_sceneManager.InBattle)",
            "[Facebook] if (m_sceneManager.InBattle);");
    else
        log.Verbose("[Facebook] if (!m_sceneManager.InBattle)");
}
}

void Facebook::LogLoginButton(TypeExternalPlatform account, bool logsIn) const
{
    // An undefined account gets this extra line and then the common one below as well.
    if (account == TypeExternalPlatform::Undefined)
        m_logger->Verbose("[Facebook] ButtonKey.SocialLogin: {0}", logsIn);
    m_logger->Verbose(logsIn ? "[Facebook] Platform Login {0}" : "[Facebook] Platform Logout {0}", account);
}

void Facebook::LogScreenshot() const
{
    m_logger->Log("[Facebook] PlatformScreenshotPost: {0}", TypeExternalPlatform::Facebook);
}

// Start-up and login

void Facebook::StartNetwork()
{
    m_logger->Verbose("[Facebook] Start");
    // FacebookManager starts the same library, so it may be ready before this network asks. The
    // library must be present here, since m_sdk is used without a test.
    if (m_sdk->IsInitialized())
        return OnInitComplete();
    m_logger->Log("[Facebook] Init Start");
    m_sdk->Init([this] { OnInitComplete(); });
}

void Facebook::StepDestroy()
{
    SocialNetwork::StepDestroy();
    // Needed because FinishLogin may have subscribed during a battle; the dispatcher would
    // otherwise keep a binding to a destroyed object. It runs whether or not that happened.
    Dispatcher::Unsubscribe(EventId::ServerDataReceived, Bind<&Facebook::CheckAppPageAgain>(this));
}

void Facebook::OnInitComplete()
{
    Trace(*m_logger, ILogger::LogLevel::Verbose, "[Facebook] Complete Init", "[Facebook] Complete Init");
    // Reported before any login, so start-up counts as finished even for a player without a token.
    m_initializationFinished(*this, SocialInitializationState::Success);
    const std::optional<IFacebookSdk::AccessToken> token = m_sdk->CurrentAccessToken();
    if (!token)
        return;
    // One missing read permission is enough to open the login again; a token that allows them all
    // goes on without a dialog.
    const bool isAllowed =
        std::ranges::all_of(FacebookManager::ReadPermissions(), [&](auto& needed) { return token->Allows(needed); });
    m_logger->Verbose(
        isAllowed ? "[Facebook] LoginCallback(new LoginResult(new ResultContainer()));" : "[Facebook] Login Start");
    if (isAllowed)
        RunRoutine(FinishLogin());
    else
        Login();
}

void Facebook::Login()
{
    // The result isn't read here, because FinishLogin asks the library itself whether the player
    // is logged in. That also lets OnInitComplete use the same routine without a dialog.
    m_sdk->LogInWithReadPermissions(
        FacebookManager::ReadPermissions(), [this](IFacebookSdk::Result) { RunRoutine(FinishLogin()); });
}

Routine Facebook::FinishLogin()
{
    TraceLogin(*m_logger, IsLoggedIn());
    if (!IsLoggedIn())
        co_return m_loginFail();
    // Lives in the routine's own frame, so it is still there when the answer comes in after the
    // wait.
    const Reply<IFacebookSdk::Result> me;
    m_sdk->Get("/me?fields=first_name,last_name", me.Receiver());
    co_await Until(me);
    TracePlayer(*m_logger, (*me).error, m_sceneManager->InBattle());
    if (!(*me).error.empty())
    {
        // The game goes on without the network.
        m_socialSettings->SetAfterWebPlatformDefinedSended(true);
        co_return Dispatcher::SendLocalEvent(EventId::AfterWebPlatformDefined, EventInfo_SimpleEvent());
    }

    const Json names = ParseAnswer((*me).text);
    SetPlayer(TextIn(names["first_name"]), TextIn(names["last_name"]));
    // Every ServerDataReceived event from now on repeats the page lookup, until StepDestroy ends
    // the subscription. In this case m_loginSucceed is raised before the page is known; otherwise
    // the lookup is awaited first.
    if (m_sceneManager->InBattle())
        Dispatcher::Subscribe(EventId::ServerDataReceived, Bind<&Facebook::CheckAppPageAgain>(this));
    else
        co_await CheckAppPage();
    m_loginSucceed(*this);
}

void Facebook::Logout()
{
    FacebookManager::DisableAutologin();   // the hangar, which now loads again, would open the login dialog at once
    m_sdk->LogOut();
    m_logoutSucceed();
}

// The player

std::string Facebook::Uid() const { return FacebookManager::UserId(); }
std::string Facebook::AvatarUrl() const { return FacebookManager::AvatarUrl(); }

OrderedMap<std::string, std::string> Facebook::GetAuthParams() const
{
    // Without a login the id is an empty string, and without the library so is the app id; both
    // keys are sent either way.
    return {{"facebook", Uid()}, {"fbApp", m_sdk ? m_sdk->AppId() : ""}};
}

std::vector<std::string> Facebook::GetFriendsAppUsersIds() const
{
    Ref<FacebookManager> manager = FacebookManager::Instance();
    // Without a manager there are no friends to list, and the caller gets an empty list.
    return manager ? manager->GetFriendsAppUsersIds() : std::vector<std::string>();
}

void Facebook::Post(const std::string& text, const std::string& png) { FacebookManager::Post(); }

// The game's page

Routine Facebook::CheckAppPage()
{
    // An empty id means this game has no page here, so nothing is requested and m_groups stays as
    // it is.
    const std::string page = GameGroup("fb");
    if (page.empty())
        co_return;
    const Reply<IFacebookSdk::Result> likes;
    m_sdk->Get("/me/likes/" + page, likes.Receiver());
    co_await Until(likes);
    // The request names a single page, so an entry in the list means that the player likes it, and
    // an empty list that he doesn't.
    const bool isMember = !ParseAnswer((*likes).text)["data"].Items().empty();
    // The lookup can run more than once, and without this the page would be added again each time.
    // Clearing after the wait keeps the former entry in place until the answer is there.
    m_groups.clear();
    AddGroup(page, App::Product() + " App Page", "Facebook", SocialSites::Instance().facebook + page, isMember);
    m_logger->Verbose("[Facebook] CheckAppPage: AllSocialGroups.Count: {0}", int(m_groups.size()));
}

void Facebook::CheckAppPageAgain(EventId, const EventInfo&)
{
    m_logger->Verbose("[Facebook] CheckAppPage!");
    RunRoutine(CheckAppPage());
}

void Facebook::JoinGroup(const std::string& id)
{
    m_logger->Verbose("[Facebook] JoinGroup");
    OpenGroupPage(SocialSites::Instance().facebook + id);
}

void Facebook::UpdateSocialActivity()
{
    m_logger->Verbose("[Facebook] UpdateSocialActivity");
    if (GameGroup("fb").empty())
        return;
    // Raised on each call, while the report below is made once: HasReported ends the later calls.
    m_groupJoined(GameGroup("fb"));
    m_logger->Verbose("[Facebook] UpdateSocialActivity joined: {0}", HasReported(SocialAction::joined));
    if (HasReported(SocialAction::joined))
        return;
    m_socialSettings->ReportSocialActivity(SocialAction::joined);
    Event(Message::SocialEnableButton);
}

// Payments

void Facebook::PopulatePrices(const Json& prices)
{
    // A price that can't be read as a number becomes 0 instead of stopping the loop, so the
    // remaining items are still filled in.
    for (const auto& [item, dollars] : prices.Members())
        m_prices.Set(item, New<SocialPrice>(Convert<float>(dollars).value_or(0), SocialCurrency::Dollar));
}

std::string Facebook::GetPriceStringById(const std::string& itemID) const
{
    // An item without a translation yields an empty string.
    return m_localization->TryLocalize(itemID).value_or("");
}

Facebook::PaymentResult::PaymentResult(const IFacebookSdk::Result& result, std::string itemId)
    : data(result.text),
      itemId(std::move(itemId))
{
    // Parsed before the error test, yet used only if the library reports no error. The code turns
    // 0 for an object that holds both payment_id and signed_request; if either is absent it stays
    // -1 and nothing is logged.
    const Json payment = ParseAnswer(data);
    if (!result.error.empty())
        Log::Error("Facebook payment response error: " + result.error);
    else if (!payment.IsObject())
        Log::Error("Facebook payment response error: JSON deserialize result is null");
    else if (payment.Find("payment_id") && payment.Find("signed_request"))
        code = 0;
}

void Facebook::PaymentCallback(const PaymentResult& result)
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/billing/fb/check");
    // The data goes out as the dialog returned it, not rebuilt from the parsed form, so the server
    // checks the original text.
    request->Form = {{"data", result.data}, {"item", result.itemId}};
    Http::Manager::StartAsyncRequest(request, [this](Http::Response&) {
        // Unlocking waits for the server's answer, and the profile is saved after that.
        Event(Message::LockUI, {false});
        m_profile->SaveToServer();
    });
}

void Facebook::SendAnalitic(const ValueList& parameters)
{
    m_logger->Log("[Facebook] SENDANALITIC");
    // Other kinds of event are logged above but not passed on. The index tells the two strings
    // apart: the first is the package name, the second goes beside the amount.
    if (PickByValue<AnaliticTypeEvent>(parameters) == AnaliticTypeEvent::Purchase)
        m_sdk->LogPurchase(float(PickByValue<double>(parameters)), PickByValue<std::string>(parameters, 1),
            {{"mygame_packagename", PickByValue<std::string>(parameters, 0)}});
}
}
