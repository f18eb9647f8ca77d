/*
 * Runs the Odnoklassniki service inside the network's page: start-up, prices and payments,
 * friends, activity and wall posts. Init asks for the launch parameters and the profile, whose
 * answers come to named operations, and waits for both before it loads the friends and announces
 * the login. Later requests mostly use CallByCallbackAndParams, whose Reply a routine awaits.
 * Payment results take a separate way, through JSMethodCallback.
 */
#include "game/social/ok/Odnoklassniki.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/ok/OkMembership.h"

using namespace engine;

namespace KV::SocialNetworks
{
ENGINE_CLASS(Odnoklassniki)

Odnoklassniki::Odnoklassniki()
    : OdnoklassnikiWebplayerAPI({.platform = SocialPlatform::Odnoklassniki,
          .name = "Одноклассники",
          .pictureName = "linkPanelok",
          .hasLoginButtons = false})
{
}

void Odnoklassniki::Fields(FieldList& fields)
{
    OdnoklassnikiWebplayerAPI::Fields(fields);
    // The names must equal those passed to the page in Init and InviteFriend. JSMethodCallback is
    // missing here because the base registers it, and as a virtual method it still reaches this
    // class.
    fields.Operation("GetAppParametersCallback", this, &Odnoklassniki::GetAppParametersCallback);
    fields.Operation("GetProfileInfoCallback", this, &Odnoklassniki::GetProfileInfoCallback);
    fields.Operation("FriendInviteCallback", this, &Odnoklassniki::FriendInviteCallback);
}

void Odnoklassniki::Reaction(Message message, Params& parameters)
{
    if (message == Message::PlatformScreenshotPost)
        Log::Info("HS: Odnoklassniki.Reaction.PlatformScreenshotPost");
    // The message goes on to the base in either case; the test above only adds a log line.
    OdnoklassnikiWebplayerAPI::Reaction(message, parameters);
}

// Start-up

Routine Odnoklassniki::Init()
{
    Log::Info("Odnoklassniki asks for the launch parameters; the page answers to " + Here().Name);
    OKAPI::GetAppParams(Here().Name, "GetAppParametersCallback");
    // Uses a named operation and not a Reply, so the profile lands in the field that the wait
    // below tests.
    CallApiMethod({{"method", "users.getCurrentUser"}}, "GetProfileInfoCallback");
    // Goes on once both answers are objects, in whichever order they come.
    co_await Until([this] { return m_appParams.IsObject() && m_profileInfo.IsObject(); });

    const Reply<Json> friends = CallByCallbackAndParams({{"method", "friends.getAppUsers"}});
    co_await Until(friends);
    // Set before the login is announced, so that a listener finds the friends in place.
    m_friends = TextsIn((*friends)["data"]["uids"]);
    m_loginSucceed(*this);
}

void Odnoklassniki::GetAppParametersCallback(std::string parameters)
{
    OKAPI::Log("App parameters string: " + parameters);
    m_appParams = ParseAnswer(parameters);
    OKAPI::Log("App parameters dictionary: ");
    // Each value passes through Secrets::Shown together with its name, which decides what the
    // console gets to see. A new log line for these parameters needs the same step.
    for (const auto& [name, value] : std::as_const(m_appParams).Members())
        OKAPI::Log(name + ": " + Secrets::Shown(name, TextIn(value)));
}

void Odnoklassniki::GetProfileInfoCallback(std::string profile)
{
    OKAPI::Log(profile);
    m_profileInfo = ParseAnswer(profile);
}

OrderedMap<std::string, std::string> Odnoklassniki::GetAuthParams() const
{
    return {{"odnoklassniki", UserId()}, {"session_key", SessionKey()}, {"signature", AuthSig()}};
}

// Payments

void Odnoklassniki::PopulatePrices(const Json& prices)
{
    // A new price list replaces the old one, so goods that it no longer names disappear.
    m_items.Clear();
    for (const auto& [id, price] : prices.Members())
    {
        // A price that does not convert to a whole number counts as 0; the item is listed all the
        // same.
        const float amount = float(Convert<int>(price).value_or(0));
        // One id has three uses: key of the map, key of the localized name and, in ShowPayment,
        // the code sent to the page.
        m_items.Set(id, {id, Localizer::GetText(id), New<SocialPrice>(amount, SocialCurrency::Ok)});
    }
}

std::string Odnoklassniki::GetPriceStringById(const std::string& itemID) const
{
    return m_items.Has(itemID) ? m_items.At(itemID).price->PriceString : "";
}

void Odnoklassniki::ShowPayment(const std::string& itemID)
{
    if (const SocialGoods* goods = m_items.Find(itemID))
        JSshowPayment(goods->name, "", goods->id, int(goods->price->Value), "", "", "ok", "true");
    // Runs for an unknown item too, and does not wait for the payment's result, which
    // JSMethodCallback receives.
    Event(Message::LockUI, {false});
}

void Odnoklassniki::JSMethodCallback(std::string text)
{
    OKAPI::Log(text);
    const Json answer = ParseAnswer(text);
    // Results are told apart by "method". Only {"method": "showPayment", "result": "ok"} leads to
    // a save; a payment with another result is just logged.
    if (answer["method"].Text() != "showPayment")
        return;
    OKAPI::Log("Payment response received");
    if (answer["result"].Text() == "ok")
        m_profile->SaveToServer();
}

// Friends and the game's group

void Odnoklassniki::InviteFriend()
{
    LeaveFullScreen();
    OKAPI::InviteFriend(Here().Name, "FriendInviteCallback", Localizer::GetText("textVkInvitation"));
}

Routine Odnoklassniki::GetUserInfo(std::vector<std::string> uids, std::vector<std::string> fields, UsersHandler finish)
{
    // The network takes lists as one text: the ids 1 and 2 are sent as "1,2".
    const Reply<Json> users = CallByCallbackAndParams(
        {{"method", "users.getInfo"}, {"uids", Join(uids, ",")}, {"fields", Join(fields, ",")}});
    co_await Until(users);
    OKAPI::Log("callByCallbackAndParams " + (*users).Write());
    if ((*users)["status"].Text() != "ok")
        co_return OKAPI::Log("GetUserInfo error: " + (*users)["error"].Write());
    for (const Json& user : (*users)["data"].Items())
        OKAPI::Log(user.Write());
    // The handler may be left empty; calling an empty std::function would throw.
    if (finish)
        finish((*users)["data"].Items());
}

Routine Odnoklassniki::ReportActivity()
{
    // A membership reported earlier saves the request. Otherwise the fresh answer is kept in this
    // variable as well as reported, so the summary below does not depend on how soon HasReported
    // reflects it.
    bool hasJoined = HasReported(SocialAction::joined);
    if (!hasJoined && !GameGroup("ok").empty())
    {
        const Reply<Json> memberships = CallByCallbackAndParams({{"method", "group.getUserGroupsByIds"},
            {"uids", Uid()}, {"group_id", GameData::options->socialGroups["ok"]}});
        co_await Until(memberships);
        hasJoined = IsOkGroupMember((*memberships)["data"]);
        if (hasJoined)
            m_socialSettings->ReportSocialActivity(SocialAction::joined);
    }
    // The page gets the full state at each call, also when nothing has been done or no group is
    // set.
    const Json done = Json::Object({{"shared", HasReported(SocialAction::shared)},
        {"invited", HasReported(SocialAction::invited)}, {"joined", hasJoined}});
    OKAPI::UpdateSocialActivity(done.Write());
}

// Wall posts

void Odnoklassniki::PostNewLevelToWall()
{
    LeaveFullScreen();
    OKAPI::NewLevel(PlayerLevel());
}

void Odnoklassniki::PostAchievement(AchievementId achievement, const std::string& text)
{
    LeaveFullScreen();
    OKAPI::AchievementReport(
        NameOf(achievement), text + " " + SocialSites::Instance().okGames + NameOf(m_gameData->CurrentGame()));
}

Routine Odnoklassniki::PostPicture(std::string text, std::string png)
{
    // The answer is not needed: without the permission the network refuses the upload.
    const Reply<Json> permission =
        CallByCallbackAndParams({{"method", "users.hasAppPermission"}, {"ext_perm", "PHOTO_CONTENT"}});
    co_await Until(permission);

    const Reply<std::string> token;
    Event(Message::LockUI, {true});
    co_await UploadImage(png, token.Receiver());
    Event(Message::LockUI, {false});
    // An empty token is the one sign of failure that UploadImage gives. It is tested after the
    // unlock, so a failed upload does not leave the UI locked.
    if ((*token).empty())
        co_return OKAPI::Log("Error uploading photo");
    LeaveFullScreen();
    OKAPI::Post(text + " " + SocialSites::Instance().okGamePage, *token);
}

Routine Odnoklassniki::UploadImage(std::string png, std::function<void(std::string)> finish)
{
    // The upload takes two steps: the network names an address, then the game server receives the
    // picture along with that address.
    const Reply<Json> server = CallByCallbackAndParams({{"method", "photosV2.getUploadUrl"}, {"aid", "other"}});
    co_await Until(server);
    const std::string uploadUrl = TextIn((*server)["data"]["upload_url"]);
    if (uploadUrl.empty())
        co_return finish("");

    const Reply<UploadAnswer> upload = UploadToGameServer("/upload/ok/wall", {{"uploadUrl", uploadUrl}}, png);
    co_await Until(upload);
    // The photos come as an object and not as a list, so the token is read from a member's value:
    // {"p1": {"token": "t"}} gives "t". With several members the last one counts, and with none
    // the result is the same empty text as for a missing address.
    const std::vector<Json::Member>& photos = (*upload).data["photos"].Members();
    finish(photos.empty() ? "" : TextIn(photos.back().second["token"]));
}
}
