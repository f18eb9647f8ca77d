/*
 * Serves Odnoklassniki in a mobile build through IOkSdk, whose callbacks Ask turns into awaitable
 * replies. StartUp initializes the library and then logs in, resumes a kept login or just reports
 * its state. Init refreshes the token, loads the user and, if permitted, friends and group, and
 * only then announces the login. StepFrame keeps the token fresh afterwards, and purchases and
 * launches are reported to the network.
 */
#include "game/social/ok/OkMobile.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "game/core/log/Secrets.h"
#include "game/economy/bank/payments/IapPayment.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/ok/OkMembership.h"

using namespace engine;

namespace KV::SocialNetworks
{
ENGINE_CLASS(OkMobile)

namespace
{
/// The network's statistics count local time from 0001-01-01.
int64_t LocalMilliseconds()
{
    constexpr int64_t secondsBefore1970 = 62'135'596'800;
    std::tm local = Time().LocalNow();
    // timegm reads the local fields as if they were UTC, which leaves the zone's offset in the
    // number. At 1970-01-01 00:00 UTC, a zone two hours ahead gives (7200 + 62135596800) * 1000 =
    // 62135604000000. The milliseconds come from the other clock because std::tm holds whole
    // seconds.
    return (timegm(&local) + secondsBefore1970) * 1000 + Time().UtcNow().nanoseconds / 1'000'000;
}

std::string OkGroupPage(const std::string& group) { return SocialSites::Instance().ok + "/group/" + group; }
}

OkMobile::OkMobile()
    : SocialNetwork({SocialPlatform::Odnoklassniki, "Одноклассники", "linkPanelok", "Пробное описание к скриншоту"})
{
}

Reply<Json> OkMobile::Ask(const IOkSdk::Request& request, std::string label)
{
    Reply<Json> reply;
    // The method's name is copied because the callback comes after this call has returned, when
    // the request may be gone. An empty label keeps the response out of the log, but an error is
    // still logged.
    m_sdk->Call(request, [receive = reply.Receiver(), method = request.method, label](IOkSdk::Response response) {
        if (!label.empty())
            Log::Info(label + Secrets::Hidden(response.text));
        if (!response.error.empty())
            Log::Warning(method + " failed: " + response.error);
        // The reply is completed on an error too, with a null value. Otherwise a routine that
        // awaits it would never go on.
        receive(response.error.empty() ? ParseAnswer(response.text) : Json());
    });
    return reply;
}

// Start-up and login

Routine OkMobile::StartUp()
{
    const Reply<bool> initialized;
    m_sdk->Init(initialized.Receiver());
    co_await Until(initialized);
    Log::Info("ADVERTISING ID is " + m_sdk->AdvertisingId());
    const Reply<Json> source =
        Ask({.method = "sdk.getInstallSource", .parameters = {{"adv_id", m_sdk->AdvertisingId()}}, .isAnonymous = true},
            "sdk.getInstallSource raw result: ");
    co_await Until(source);
    // An answer that is no number counts as 0, which means not from the catalogue.
    const bool isFromCatalogue = Convert<int>(*source).value_or(0) > 0;

    // The order of the cases matters: a failed initialization rules out any login, and a first
    // start from the catalogue comes before the kept login. The two login cases leave
    // m_initializationFinished to Init.
    if (!*initialized)
        m_initializationFinished(*this, SocialInitializationState::Error);
    else if (HangarController::FirstEnter() && isFromCatalogue)
        Login();
    else if (IsLoggedIn())
        co_await Init();
    else
        m_initializationFinished(*this, SocialInitializationState::Success);
}

void OkMobile::LogLoginButton(TypeExternalPlatform account, bool logsIn) const
{
    if (account == TypeExternalPlatform::Undefined)
        Log::Info(Format("HS: OKMobile: ButtonKey.SocialLogin: {0}", logsIn));
    Log::Info(Format(logsIn ? "HS: Platform Login {0}" : "HS: Platform Logout {0}", account));
}

void OkMobile::Login()
{
    // A successful login continues in the same routine that StartUp awaits for a player who is
    // still logged in.
    m_sdk->Auth([this](bool success) {
        if (success)
            RunRoutine(Init());
    });
}

void OkMobile::Logout()
{
    m_sdk->Logout();
    m_logoutSucceed();
}

Routine OkMobile::Init()
{
    RefreshToken();
    // Passes at once if no refresh was needed. The flag is also cleared after a failed refresh, so
    // failure does not block the start.
    co_await Until([this] { return !m_isTokenRefreshing; });

    const Reply<IOkSdk::User> user;
    m_sdk->GetCurrentUser(user.Receiver());
    co_await Until(user);
    m_me = *user;

    const Reply<Json> permission = Ask({"users.hasAppPermission", {{"ext_perm", "VALUABLE_ACCESS"}}});
    co_await Until(permission);
    m_hasValuableAccessPermission = FlagIn(*permission);
    if (m_hasValuableAccessPermission)
    {
        // Both are awaited, so that friends and group are in place when the events below are
        // raised.
        co_await GetFriends();
        co_await GetGroupsInfo();
    }

    SetPlayer(m_me.firstName, m_me.lastName);
    m_initializationFinished(*this, SocialInitializationState::Success);
    m_loginSucceed(*this);
    ReportLaunch();
}

Routine OkMobile::GetFriends()
{
    const Reply<Json> all = Ask({.method = "friends.get", .usesGet = true});
    co_await Until(all);
    const Reply<Json> players = Ask({.method = "friends.getAppUsers", .usesGet = true});
    co_await Until(players);
    // An answer without "uids", such as the null of a failed request, keeps the list as it was.
    if (const Json* uids = (*players).Find("uids"))
        m_friendsAppUsers = TextsIn(*uids);
}

Routine OkMobile::GetGroupsInfo()
{
    const std::string groupId = m_sdk->AppSettings().gameGroupId;
    const Reply<Json> groups = Ask({"group.getInfo", {{"uids", groupId}, {"fields", "uid,name,shortname"}}});
    co_await Until(groups);
    const Reply<Json> memberships = Ask({"group.getUserGroupsByIds", {{"uids", Uid()}, {"group_id", groupId}}});
    co_await Until(memberships);
    const Json group = FirstIn(*groups);
    // Cleared only when both answers are there: the old entry stays until then, and another login
    // does not add the group twice.
    m_groups.clear();
    AddGroup(TextIn(group["uid"]), TextIn(group["name"]), "linkPanelok", OkGroupPage(TextIn(group["shortname"])),
        IsOkGroupMember(*memberships));
}

// The access token

void OkMobile::StepFrame()
{
    // Asks in each step; RefreshToken itself decides whether anything is due.
    if (IsLoggedIn())
        RefreshToken();
}

void OkMobile::RefreshToken()
{
    constexpr double pauseAfterFailure = 60;   // seconds
    // Nothing happens while a refresh is running, before the library is ready, during the pause
    // after a failure or while the token is still valid. Without the first test StepFrame would
    // start another refresh in each step until one had finished.
    if (m_isTokenRefreshing || !IsInitialized() || Time().RealTime() < m_nextRefreshTime ||
        m_sdk->AccessTokenExpiresAt() >= Time().UtcNow())
        return;
    m_isTokenRefreshing = true;
    // Chooses between the two kinds of refresh below and is captured, so the log names the one
    // that was really used.
    const bool canRefresh = m_sdk->IsRefreshTokenValid();
    auto finish = [this, canRefresh](bool success) {
        Log::Info(Format("{0} success:{1}", canRefresh ? "RefreshAccessToken" : "RefreshOAuth", success));
        m_isTokenRefreshing = false;
        // After a failure at second 100 the next attempt comes at 160 at the earliest. Success
        // sets 0, which lifts the pause.
        m_nextRefreshTime = success ? 0 : Time().RealTime() + pauseAfterFailure;
    };
    if (canRefresh)
        m_sdk->RefreshAccessToken(finish);
    else
        m_sdk->RefreshOAuth(finish);
}

// Reports

void OkMobile::ReportLaunch()
{
    const int64_t now = LocalMilliseconds();
    const Json launch =
        Json::Object({{"id", "launch"}, {"time", now}, {"type", "launch"}, {"data", Json::List({true})}});
    const Json stats = Json::Object({{"time", now}, {"version", App::Version()}, {"stats", Json::List({launch})}});
    // Request parameters are texts, so the nested report is written out as JSON first. The reply
    // is not awaited; an error only reaches the log.
    Ask({"sdk.reportStats", {{"stats", stats.Write()}}});
}

void OkMobile::HandlePurchase(const IapPayment& payment)
{
    const Json order = ParseAnswer(payment.product.receipt)["json"];
    // The receipt's "json" may be an object or a text that contains one. {"json": "{\"orderId\":
    // \"A1\"}"} and {"json": {"orderId": "A1"}} both give "A1".
    const std::string orderId = TextIn((order.IsText() ? ParseAnswer(order.Text()) : order)["orderId"]);
    // The order id is sent as the transaction's id, so without one there is nothing to report.
    if (orderId.empty())
        return Log::Info("Exception thrown:the receipt names no order");
    const WebFields report = {{"trx_id", orderId}, {"amount", payment.product.localizedPriceString},
        {"currency", payment.product.isoCurrencyCode}};
    for (const auto& [name, value] : report)
        Log::Info(name + " = " + value);
    Ask({"sdk.reportPayment", report}, "sdk.reportPayment response: ");
}

// The game's group

void OkMobile::JoinGroup(const std::string& id)
{
    Http::Manager::OpenDirectURL(OkGroupPage(m_sdk->AppSettings().gameGroupId));
}

Routine OkMobile::CheckMembership()
{
    // Saves the request when the membership is already reported or no group is set.
    if (HasReported(SocialAction::joined) || GameGroup("ok").empty())
        co_return;
    const Reply<Json> memberships = Ask({"group.getUserGroupsByIds", {{"group_id", GameGroup("ok")}, {"uids", Uid()}}},
        "group.getUserGroupsByIds response: ");
    co_await Until(memberships);
    // A failed request yields null and so no report, which leaves a later check free to ask again.
    if (IsOkGroupMember(*memberships))
        m_socialSettings->ReportSocialActivity(SocialAction::joined);
}
}
