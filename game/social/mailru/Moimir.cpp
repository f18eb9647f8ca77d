/*
 * Links the game to the Mail.Ru portal through the page that hosts it: login data, friends,
 * payments, invitations and wall posts. Answers arrive by two roads: the page calls operations
 * that Fields registers by name, or AskPortal returns a Reply that is filled through the callback
 * pool and awaited by a routine. Init asks for the launch parameters and the profile, waits until
 * both are objects, then loads the friends and announces the login. The launch parameters also
 * supply the authorization fields and the app id in links.
 */
#include "game/social/mailru/Moimir.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/mailru/MMAPI.h"

using namespace engine;
using namespace KV::SocialNetworks;

namespace KV
{
ENGINE_CLASS(Moimir)

namespace
{
constexpr const char* photoAlbum = "_myphoto";

/// A request that opens a dialog needs a permanent callback. Its reply is the first status after "opened".
Reply<Json> AskPortal(
    const char* request, std::vector<Json::Member> parameters = {}, CallbackType type = CallbackType::DISPOSABLE)
{
    Reply<Json> reply;
    auto take = [reply](std::string text) {
        const Json answer = ParseAnswer(text);
        // Keeps one answer and drops the rest: for "opened" and then "uploadSuccess" the reply
        // holds "uploadSuccess", and a later status finds it done. Requests without a dialog pass
        // at once, as their answer has no "opened".
        if (!reply.IsDone() && answer["status"].Text() != "opened")
            reply.Receiver()(answer);
    };
    MMAPI::Api(request, Json::Object(std::move(parameters)).Write(), WebTools::CallbackFor(take, type));
    return reply;
}

/// Returns the goods as the portal's payment dialog takes them.
std::string JSONFormat(const SocialGoods& goods)
{
    // The portal gets a whole number; the cast cuts off any fraction.
    const int price = int(goods.price->Value);
    Log::Info(Format(
        "HS: MoiMir: JSONFormat: service_id: {0}; service_name: {1}; mailiki_price: {2}", goods.id, goods.name, price));
    return Json::Object({{"service_id", goods.id}, {"service_name", goods.name}, {"mailiki_price", price}}).Write();
}
}

Moimir::Moimir()
    : SocialNetwork({.platform = SocialPlatform::Mail,
          .name = "Mail",
          .screenshotText = "Пробное описание к скриншоту",
          .hasLoginButtons = false})
{
}

// Login, Logout and JoinGroup end here, so calling one of them on this network raises an exception
// instead of quietly doing nothing.
void Moimir::NotSupported() { throw std::logic_error("not implemented for the Mail.Ru portal"); }

void Moimir::Fields(FieldList& fields)
{
    SocialNetwork::Fields(fields);
    // These names must match the texts that Init hands to the page. If one of the first two
    // differed, its answer would not arrive and Init would go on waiting.
    fields.Operation("GetAppParametersCallback", this, &Moimir::GetAppParametersCallback);
    fields.Operation("GetProfileInfoCallback", this, &Moimir::GetProfileInfoCallback);
    fields.Operation("PaymentCallback", this, &Moimir::PaymentCallback);
    fields.Operation("PaymentDialogStatus", this, &Moimir::PaymentDialogStatus);
    fields.Operation("FriendInvitationCallback", this, &Moimir::FriendInvitationCallback);
}

// Start-up

Routine Moimir::Init()
{
    // Pairs of the page's event and the operation that answers it. The page function takes them
    // the other way round, method before event.
    constexpr std::pair<const char*, const char*> listeners[] = {{"app.incomingPayment", "PaymentCallback"},
        {"app.friendsInvitation", "FriendInvitationCallback"}, {"app.paymentDialogStatus", "PaymentDialogStatus"}};
    MMAPI::GetAppParams(Here().Name, "GetAppParametersCallback");
    MMAPI::GetProfileInfo(Here().Name, "GetProfileInfoCallback");
    for (const auto& [event, method] : listeners)
    {
        MMAPI::Log(std::string("Installing event listener for ") + event);
        MMAPI::InstallEventListener(Here().Name, method, event);
    }
    // Both fields start as null and the two answers may come in either order, so the routine waits
    // for both. A profile that is no object is not stored and leaves the wait running.
    co_await Until([this] { return m_appParams.IsObject() && m_profileInfo.IsObject(); });

    const Reply<Json> friends = AskPortal("GetFriendsAppUsers");
    co_await Until(friends);
    // Stored before the login is announced, so a listener can already ask for the friends.
    m_friends = *friends;
    m_loginSucceed(*this);
}

void Moimir::GetAppParametersCallback(std::string text)
{
    MMAPI::Log("GetAppParametersCallback result\n" + text);
    const Json parameters = ParseAnswer(text);
    // Anything but an object is replaced by an empty object, which still satisfies Init's wait.
    m_appParams = parameters.IsObject() ? parameters : Json::Object();
}

void Moimir::GetProfileInfoCallback(std::string text)
{
    MMAPI::Log("GetProfileInfoCallback result\n" + text);
    const Json profile = ParseAnswer(text);
    if (!profile.IsObject())
        return;
    // The answer is stored first and then completed: first_name and pic_50 are added only where
    // the portal sent none, so its own values are kept.
    m_profileInfo = profile;
    if (!profile.Find("first_name"))
        m_profileInfo.Set("first_name", m_profile->PlayerName());
    if (!profile.Find("pic_50"))
        m_profileInfo.Set("pic_50", "");
}

/// "params" is the text that the portal has signed: all other parameters, sorted by name, without separators.
OrderedMap<std::string, std::string> Moimir::GetAuthParams() const
{
    // The map does the sorting by name. With vid=7, app_id=3 and sig=x the text becomes
    // "app_id=3vid=7".
    std::map<std::string, std::string> sorted;
    for (const auto& [name, value] : m_appParams.Members())
        sorted[name] = TextIn(value);
    // The signature cannot be part of the text it signs; it travels separately as "signature".
    sorted.erase("sig");
    std::string signedText;
    for (const auto& [name, value] : sorted)
        signedText += name + "=" + value;
    return {{"mailru", Uid()}, {"signature", AuthSig()}, {"params", signedText}};
}

// Friends

std::vector<std::string> Moimir::GetFriendsAppUsersIds() const
{
    std::vector<std::string> ids;
    for (const Json& user : m_friends.Items())
        if (user.IsObject())
            ids.push_back(TextIn(user["uid"]));
    return ids;
}

void Moimir::InviteFriend()
{
    MMAPI::Log("InviteFriend");
    LeaveFullScreen();
    MMAPI::HostHide();
    MMAPI::Invite(R"({"text": "Поиграй со мной в эту игру!!"})");
}

// Payments

void Moimir::PopulatePrices(const Json& prices)
{
    Log::Info("HS: PopulatePrices");
    for (const auto& [key, entry] : prices.Members())
    {
        // The key is the game's item id, while the portal's service id comes from the entry:
        // "gold1" with {"id": 5, "price": 10} is looked up as "gold1", ordered as service 5 and
        // named by the text "UI_gold1".
        Ref<SocialPrice> price = New<SocialPrice>(float(ExtractOrDefault(entry, "price", 0)), SocialCurrency::Mailik);
        m_goods.Set(key, {TextIn(entry["id"]), m_localization->Localize("UI_" + key), price});
    }
}

std::string Moimir::GetPriceStringById(const std::string& itemID) const
{
    return m_goods.Has(itemID) ? m_goods.At(itemID).price->PriceString : "";
}

void Moimir::ShowPayment(const std::string& itemID)
{
    // An unknown item must end here, before the host is hidden, because no dialog would open whose
    // closing shows it again.
    const SocialGoods* goods = m_goods.Find(itemID);
    if (!goods)
        return;
    const std::string order = JSONFormat(*goods);
    LeaveFullScreen();
    MMAPI::HostHide();
    MMAPI::Log("ShowPayment " + order);
    MMAPI::Payment(order);
}

void Moimir::PaymentCallback(std::string text)
{
    MMAPI::Log("PaymentCallback " + text);
    // Only "success" unlocks the UI and saves the profile. For other results the lock is left to
    // PaymentDialogStatus.
    if (ParseAnswer(text)["status"].Text() != "success")
        return;
    Event(Message::LockUI, {false});
    m_profile->SaveToServer();
}

// Takes back the HostHide of ShowPayment once the dialog has closed, whatever the payment's result
// was.
void Moimir::PaymentDialogStatus(std::string text)
{
    if (ParseAnswer(text)["status"].Text() != "closed")
        return;
    MMAPI::HostShow();
    Event(Message::LockUI, {false});
}

// Wall posts

void Moimir::PostNewLevelToWall()
{
    LeaveFullScreen();
    MMAPI::NewLevel(PlayerLevel());
}

void Moimir::PostAchievement(AchievementId achievement, const std::string& text)
{
    LeaveFullScreen();
    MMAPI::AchievementReport(
        NameOf(achievement), text + " " + SocialSites::Instance().portalApps + TextIn(m_appParams["app_id"]));
}

void Moimir::LogScreenshot() const { Log::Info("HS: Moimir.ShareScreenshot"); }

Routine Moimir::PostPicture(std::string text, std::string png)
{
    const Reply<Upload> upload;
    // The lock spans the whole upload, including the time in which the player confirms it. It is
    // released before the result is examined, so a failure leaves the UI usable too.
    Event(Message::LockUI, {true});
    co_await UploadImage(png, upload.Receiver());
    Event(Message::LockUI, {false});
    LeaveFullScreen();
    if ((*upload).imageUrl.empty())
        co_return MMAPI::Log((*upload).failure);
    const std::string link = SocialSites::Instance().portalAppsSecure + TextIn(m_appParams["app_id"]);
    // Permanent because the post opens a dialog. Its reply is not awaited; the routine ends once
    // the request is sent.
    AskPortal("PostToWall", {{"title", "Hull Storm"}, {"text", text + " " + link}, {"img_url", (*upload).imageUrl}},
        CallbackType::PERMANENT);
}

/// The portal fetches the picture from the game server, once the player has confirmed that.
Routine Moimir::UploadImage(std::string png, std::function<void(Upload)> finish)
{
    const Reply<UploadAnswer> stored = UploadToGameServer("/upload/screenshot", {}, png);
    co_await Until(stored);
    if ((*stored).data.IsNull())
        co_return finish({.failure = "/upload/screenshot failed? result - " + (*stored).text});
    const std::string url = TextIn((*stored).data["url"]);
    if (url.empty())
        co_return finish({.failure = "Empty img_url"});

    // Waits for the player's decision. Besides the status, the answer carries the "pid" by which
    // the next request finds the photo.
    const Reply<Json> dialog = AskPortal("UploadPhoto", {{"url", url}, {"aid", photoAlbum}}, CallbackType::PERMANENT);
    co_await Until(dialog);
    if ((*dialog)["status"].Text() != "uploadSuccess")
        co_return finish({.failure = "Confirmation dialog closed by user"});

    const Reply<Json> photos = AskPortal("GetPhoto", {{"aid", photoAlbum}, {"pid", (*dialog)["pid"]}});
    co_await Until(photos);
    MMAPI::Log((*photos).Write());
    const std::string imageUrl = TextIn(FirstIn(*photos)["src"]);
    // PostPicture tests the address and not the failure text, so an empty address must come with a
    // reason for its log.
    finish({imageUrl, imageUrl.empty() ? "img_url on mailru server is empty" : ""});
}
}
