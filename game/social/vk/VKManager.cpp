/*
 * Connects the game to VK through the page that hosts it. VKApiCall sends a request to the page
 * and returns a reply that is filled by a callback, and the routines wait for such replies one
 * after the other. StartNetwork reads the launch parameters before it runs Init, which needs the
 * ids of the player and the app; Init loads the app's record, the player and his friends, and only
 * then signals the login. Purchases and invitations are left to the page, which reports the
 * outcome of an order by calling the operations registered in Fields.
 */
#include "game/social/vk/VKManager.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Scenes.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ads/ITapJoy.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/vk/VkImages.h"
#include "game/social/vk/VkPage.h"

using namespace engine;
using namespace KV::SocialNetworks;

namespace KV
{
ENGINE_CLASS(VKManager)

void VKManager::Fields(FieldList& fields)
{
    SocialNetwork::Fields(fields);
    fields.Operation("OnGiveMoney", this, &VKManager::OnGiveMoney);
    fields.Operation("OnOrderCancelFail", this, &VKManager::OnOrderCancelFail);
    fields.Operation("FriendInviteCallback", this, &VKManager::FriendInviteCallback);
}

Reply<Json> VKManager::VKApiCall(const std::string& method, std::vector<Json::Member> parameters)
{
    Reply<Json> reply;
    // The number goes out with the request and leads the answer to this reply, so several calls
    // can be under way at once.
    const int64_t callback =
        WebTools::CallbackFor([receive = reply.Receiver()](std::string text) { receive(ParseAnswer(text)); });
    VKAPI::Api(method, Json::Object(std::move(parameters)).Write(), callback);
    return reply;
}

// Start-up

void VKManager::StepCreate()
{
    SocialNetwork::StepCreate();
    m_instance = Ref<VKManager>(this);
}

void VKManager::StartNetwork()
{
    engine::Scenes::Activated().Add(Bind<&VKManager::OnSceneChanged>(this));
    GetUrlVars();
    RunRoutine(Init());
}

void VKManager::GetUrlVars()
{
    // From "page?viewer_id=5&api_id=7" the part behind the question mark is split into viewer_id
    // with 5 and api_id with 7. An address without a question mark leaves the map as it was.
    const std::vector<std::string> address = Split(WebTools::GetUrlVars(), "?");
    if (address.size() < 2)
        return;
    for (const std::string& item : Split(address[1], "&"))
        if (const std::vector<std::string> pair = Split(item, "="); pair.size() >= 2)
            m_urlVars.Set(pair[0], pair[1]);
}

Routine VKManager::Init()
{
    const Reply<Json> app = VKApiCall("apps.get", {{"app_id", API_id()}});
    co_await Until(app);
    // Kept for ReportActivity, which looks up the author's group in it.
    m_appInfo = (*app)["response"];

    const Reply<Json> users = VKApiCall("users.get", {{"user_ids", Uid()}, {"fields", "first_name, photo, last_name"}});
    co_await Until(users);
    // VK answers users.get with an array, even for a single id.
    const Json user = FirstIn((*users)["response"]);
    m_myData = {TextIn(user["uid"]), TextIn(user["first_name"]), TextIn(user["last_name"]), TextIn(user["photo"])};

    // Awaited before the signal, so that those who listen for the login find the friends as well
    // as the player's data.
    co_await GetFriendsList();
    m_loginSucceed(*this);
}

Routine VKManager::GetFriendsList()
{
    const Reply<Json> friends = VKApiCall("friends.getAppUsers");
    co_await Until(friends);
    // Replaces the whole list, so that repeated loading does not add the player a second time.
    m_friendsAppUsers = TextsIn((*friends)["response"]);
    m_friendsAppUsers.push_back(Uid());
}

void VKManager::OnSceneChanged()
{
    // The friends are loaded again with each change of scene, except on entering a battle.
    if (!m_sceneManager->InBattle())
        RunRoutine(GetFriendsList());
}

std::string VKManager::AvatarUrl() const
{
    constexpr std::string_view plain = "http://";
    const std::string& photo = m_myData.Photo;
    // Only the scheme is exchanged, by cutting off its seven characters. A photo that already has
    // a secure address, or none at all, is returned unchanged.
    return photo.starts_with(plain) ? "https://" + photo.substr(plain.size()) : photo;
}

OrderedMap<std::string, std::string> VKManager::GetAuthParams() const
{
    return {{"vkontakte", Uid()}, {"api_id", API_id()}, {"signature", AuthKey()}};
}

// Payments

void VKManager::PopulatePrices(const Json& prices)
{
    // A value that cannot be converted to a whole number gives a price of 0 votes.
    for (const auto& [item, votes] : prices.Members())
        m_prices.Set(item, New<SocialPrice>(float(Convert<int>(votes).value_or(0)), SocialCurrency::Vote));
}

std::string VKManager::GetPriceStringById(const std::string& itemID) const
{
    return m_prices.Has(itemID) ? m_prices.At(itemID)->PriceString : "";
}

void VKManager::ShowPayment(const std::string& itemID) { VKAPI::BuyMoney(itemID); }

/// The client credits nothing: the save brings the profile as the game server holds it.
void VKManager::OnGiveMoney(std::string itemName)
{
    // OnOrderCancelFail sends the same message, so the lock ends however the order turns out.
    Event(Message::LockUI, {false});
    Log::Info("HS: OnGiveMoney: " + itemName);
    // Tracking needs both a known price and a bound ITapJoy; the save below happens without them
    // too.
    if (Ref<SocialPrice> price = GetPriceById(itemName); price && m_tapjoy)
        m_tapjoy->TrackPurchase(itemName, NameOf(price->Currency), price->Value, "");
    m_profile->SaveToServer();
}

void VKManager::OnOrderCancelFail()
{
    Log::Info("HS: OnOrderCancelFail");
    Event(Message::LockUI, {false});
}

// Social activity

void VKManager::InviteFriend() { VKAPI::ShowInvite(); }

// Finds out which social actions the player has done, reports the new ones and gives the page the
// full picture. Actions reported earlier are not asked about again, which saves their requests.
Routine VKManager::ReportActivity()
{
    constexpr int menuLinkPermission = 256;
    constexpr size_t friendsNeeded = 3;
    // Holds a flag for each of the four actions under its name. The one for shared is passed on as
    // it is, since no request here checks it.
    Json done = Json::Object();
    for (SocialAction action :
        {SocialAction::shared, SocialAction::invited, SocialAction::joined, SocialAction::bookmarked})
        done.Set(NameOf(action), HasReported(action));
    auto isOpen = [&done](SocialAction action) { return !done[NameOf(action)].Bool(); };
    auto reportIf = [&done, this](bool isDone, SocialAction action) {
        done.Set(NameOf(action), isDone);
        // Reached only for actions that were still open, so an action known as reported is not
        // reported again.
        if (isDone)
            m_socialSettings->ReportSocialActivity(action);
    };

    // Without a group in the app's record there is nothing to ask, and joined stays false.
    if (isOpen(SocialAction::joined) && m_appInfo.Find("author_group"))
    {
        const Reply<Json> member =
            VKApiCall("groups.isMember", {{"user_id", Uid()}, {"group_id", m_appInfo["author_group"]}});
        co_await Until(member);
        reportIf(FlagIn((*member)["response"]), SocialAction::joined);
    }
    if (isOpen(SocialAction::bookmarked))
    {
        const Reply<Json> permissions = VKApiCall("account.getAppPermissions");
        co_await Until(permissions);
        // The answer is a set of bits: 258 is 256 + 2 and contains the menu link, while 255 does
        // not.
        reportIf((*permissions)["response"].Int() & menuLinkPermission, SocialAction::bookmarked);
    }
    if (isOpen(SocialAction::invited))
    {
        const Reply<Json> friends = VKApiCall("friends.getAppUsers");
        co_await Until(friends);
        // Counts friends who have the app, so the third one completes the action.
        // m_friendsAppUsers would not do here, because it includes the player and would reach
        // three with two friends.
        reportIf((*friends)["response"].Items().size() >= friendsNeeded, SocialAction::invited);
    }
    VKAPI::UpdateSocialActivity(done.Write());
}

// Wall posts

void VKManager::PostNewLevelToWall()
{
    // A level without a picture is not posted.
    if (std::optional<std::string> photo = VkImages::OfLevel(PlayerLevel()))
        VKAPI::PostToWall(PlayerLevel(), *photo);
}

void VKManager::PostAchievement(AchievementId achievement, const std::string& text)
{
    // In full screen the game would cover what the page shows.
    LeaveFullScreen();
    if (std::optional<std::string> photo = VkImages::OfAchievement(achievement))
        VKAPI::PostAchievementToWall(*photo, text + " " + SocialSites::Instance().vk + "app" + API_id());
}

void VKManager::LogScreenshot() const { Log::Info("HS: VKontakte.ShareScreenshot"); }

void VKManager::Post(const std::string& text, const std::string& png)
{
    // The upload hands over VK's answer as text, so it is parsed here again; the saved photo is
    // the first item of its response.
    RunRoutine(UploadImage(
        png, [this, text](std::string saved) { PostPhoto(text, FirstIn(ParseAnswer(saved)["response"])); },
        [](std::string failure) { Log::Warning(failure); }));
}

void VKManager::PostPhoto(const std::string& text, const Json& photo)
{
    LeaveFullScreen();
    VKApiCall("wall.post", {{"message", text}, {"attachments", TextIn(photo["id"])}});
}

// Uploads in three steps: VK names an upload address, the game server is given the picture with
// that address, and VK saves the result as a wall photo. A run that reaches its end calls exactly
// one of the two functions, once. The parameters are taken by value because the coroutine must own
// them across its waits, when the caller's arguments may be gone.
Routine VKManager::UploadImage(std::string png, UploadResult onSuccess, UploadResult onFail)
{
    constexpr const char* failure = "Error uploading photo";
    const std::string token = AccessToken();
    const Reply<Json> server = VKApiCall("photos.getWallUploadServer", {{"access_token", token}});
    co_await Until(server);
    const std::string uploadUrl = TextIn((*server)["response"]["upload_url"]);
    if (uploadUrl.empty())
        co_return onFail(failure);

    const Reply<UploadAnswer> upload = UploadToGameServer("/upload/vk/wall", {{"uploadUrl", uploadUrl}}, png);
    co_await Until(upload);
    const Json& stored = (*upload).data;
    // The photo, server and hash from this answer are what the last call needs, so an empty photo
    // ends the upload here.
    if (TextIn(stored["photo"]).empty())
        co_return onFail(failure);

    const Reply<Json> saved = VKApiCall("photos.saveWallPhoto",
        {{"server", TextIn(stored["server"])}, {"photo", TextIn(stored["photo"])}, {"hash", TextIn(stored["hash"])},
            {"access_token", token}});
    co_await Until(saved);
    // VK sends an error in place of the response when it refuses, so the presence of the response
    // decides.
    if ((*saved).Find("response"))
        onSuccess((*saved).Write());
    else
        onFail(failure);
}
}
