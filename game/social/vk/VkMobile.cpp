/*
 * Connects the game's social hub to VK: the bridge from VKSdk handles login and sharing, while
 * VkRequest fetches data from the web API. StartNetwork subscribes to the bridge and initializes
 * it, and a login, new or already present, starts Init. Init runs the loading routines one after
 * another and announces the login at the end. The routines share m_me, which the first one sets
 * and later steps read. Posts end in ShowShareDialog, which adds the attachment.
 */
#include "game/social/vk/VkMobile.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/core/tools/Game.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/social/hub/ScreenTrace.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/vk/FriendInviteListController.h"
#include "game/social/vk/VKSdk.h"
#include "game/social/vk/VkApi.h"
#include "game/social/vk/VkImages.h"
#include "game/social/vk/VkSettings.h"

using namespace engine;
using namespace KV::Vkontakte;

namespace KV
{
ENGINE_CLASS(VkMobile)

void VkMobile::StartNetwork()
{
    TraceOnScreen("VkMobile Starting Module", false);
    VkontakteBase& sdk = VKSdk::Instance();
    // The handlers are added before Initialize, so that no event raised from then on is missed.
    sdk.InitializationFinished.Add(
        this, [this] { m_initializationFinished(*this, SocialInitializationState::Success); });
    sdk.LoginSucceed.Add(this, [this] { RunRoutine(Init()); });
    sdk.LoginFail.Add(this, [this] { m_loginFail(); });
    sdk.LogoutSucceed.Add(this, [this] { m_logoutSucceed(); });
    sdk.Initialize(VkSettings::Instance()->MobileAppId);
    // A player who is already logged in causes no LoginSucceed, so the same loading is started
    // directly.
    if (sdk.IsLoggedIn())
        RunRoutine(Init());
}

bool VkMobile::IsInitialized() const { return VKSdk::Instance().IsInitialized(); }
bool VkMobile::IsLoggedIn() const { return VKSdk::Instance().IsLoggedIn(); }
void VkMobile::Login() { VKSdk::Instance().Login(); }
void VkMobile::Logout() { VKSdk::Instance().Logout(); }

// The login sequence

Routine VkMobile::Init()
{
    // LoadMyInfo has to come first, because GetFriendsAppUsers appends m_me to its list. The login
    // is announced only after all four routines have ended.
    co_await LoadMyInfo();
    co_await GetFriendsAppUsers();
    co_await GetFriendForInviteList();
    co_await GetGroupsInfo();
    if (!m_me)
    {
        TraceOnScreen("HS: VKMobile.Init(); me == NULL", false);
        co_return Log::Error("HS: VKMobile.Init(); me == NULL ");
    }
    Log::Info("HS: VKMobile.Init(); me != NULL ");
    TraceOnScreen("HS: VKMobile.Init(); GOOD; me != NULL;", false);
    SetPlayer(m_me->FirstName, m_me->LastName);
    // The state is read again because the player may have logged out while the requests ran.
    // PlatformLogin is then sent instead of m_loginSucceed.
    if (IsInitialized() && IsLoggedIn())
        m_loginSucceed(*this);
    else
        Event(Message::PlatformLogin);
}

Routine VkMobile::LoadMyInfo()
{
    // The request names no user, so VK answers for the owner of the access token that VkRequest
    // adds.
    const VkRequest request = VkApi::Users().Get({{"fields", "photo_50,city,verified"}});
    co_await Until(request);
    // An answer without "response" leaves m_me as it was, which on a first login means empty, and
    // Init then stops with an error.
    if (const Json answer = request.Answer(); answer.Find("response"))
        m_me = VkUser::From(FirstIn(answer["response"]));
}

Routine VkMobile::GetFriendsAppUsers()
{
    const VkRequest friends = VkApi::Friends().GetAppUsers();
    co_await Until(friends);
    const std::vector<std::string> ids = TextsIn(friends.Answer()["response"]);
    // With no ids there is nobody to ask about, and the player himself is not appended either.
    if (ids.empty())
        co_return;

    // The first answer holds only ids, so names and pictures take a second request. The ids 5 and
    // 7 are sent as "5,7".
    const VkRequest users =
        VkApi::Users().Get({{"user_ids", Join(ids, ",")}, {"fields", "photo_50, last_name, first_name"}});
    co_await Until(users);
    // Answer parses the body and returns by value; the local keeps the result alive while the loop
    // reads from it.
    const Json answer = users.Answer();
    for (const Json& user : answer["response"].Items())
        m_friendsAppUsers.push_back(VkUser::From(user));
    if (m_me)
        m_friendsAppUsers.push_back(*m_me);
}

Routine VkMobile::GetFriendForInviteList()
{
    const VkRequest request =
        VkApi::Apps().GetFriendsList({{"fields", "photo_50"}, {"extended", "1"}, {"count", "500"}, {"type", "invite"}});
    co_await Until(request);
    const Json answer = request.Answer();
    const std::vector<Json>& users = answer["response"]["items"].Items();
    // VK's "count" may differ from the number of users it sent, so the smaller one bounds the
    // loop: a count of 800 with 500 items gives 500 turns.
    const int count = std::min(answer["response"]["count"].Int(), int(users.size()));
    for (int i = 0; i < count; ++i)
        m_friendsToInvite->push_back(VkUser::From(users[size_t(i)]));
}

Routine VkMobile::GetGroupsInfo()
{
    const Ref<VkSettings> settings = VkSettings::Instance();
    const VkRequest request =
        VkApi::Groups().GetById({{"group_ids", settings->GameGroupId + "," + settings->VkGamingGroupId}});
    co_await Until(request);
    const Json answer = request.Answer();
    // Groups are replaced at each login, while the friend lists grow. Clearing after the wait
    // keeps the old groups readable until the answer is there.
    m_groups.clear();
    for (const Json& group : answer["response"].Items())
        AddGroup(TextIn(group["gid"]), TextIn(group["name"]), "vk",
            SocialSites::Instance().vk + TextIn(group["screen_name"]), FlagIn(group["is_member"]));
}

// Friends and the game's group

std::vector<std::string> VkMobile::GetFriendsAppUsersIds() const
{
    std::vector<std::string> ids;
    for (const VkUser& user : m_friendsAppUsers)
        ids.push_back(user.Id);
    return ids;
}

void VkMobile::InviteFriend()
{
    if (Ref<FriendInviteListController> window = FriendInviteListController::Instance())
        window->Fill();
}

// Opens the same group page whatever the id. Whether the player joined is found out by
// CheckMembership.
void VkMobile::JoinGroup(const std::string& id)
{
    m_logger->Verbose("[VKMobile] JoinGroup");
    OpenGroupPage(SocialSites::Instance().vkGroupPage);
}

Routine VkMobile::CheckMembership()
{
    m_logger->Verbose("[VKMobile] UpdateSocialActivity");
    // A join that was already reported costs no further request.
    if (HasReported(SocialAction::joined))
        co_return;
    m_logger->Verbose("[VKMobile] !joined");
    if (GameGroup("vk").empty())
        co_return m_logger->Warning("[VKMobile] the options name no group of the game");
    const VkRequest request = VkApi::Groups().GetById({{"group_ids", GameGroup("vk")}});
    co_await Until(request);
    const bool isMember = FlagIn(FirstIn(request.Answer()["response"])["is_member"]);
    m_logger->Log("[VKMobile] UpdateSocialActivity: {0}", Secrets::Hidden(request.Answer().Write()));
    m_logger->Log("[VKMobile] isMember: {0}", isMember);
    if (isMember)
        m_socialSettings->ReportSocialActivity(SocialAction::joined);
}

// Posts

std::string VkMobile::GetPriceStringById(const std::string& itemID) const { return Localizer::GetText(itemID); }

void VkMobile::PostNewLevelToWall()
{
    // Without a photo id no dialog opens; VkImages has then logged the gap.
    if (std::optional<std::string> photo = VkImages::OfLevel(PlayerLevel()))
        ShowShareDialog({.text = Localizer::GetText("textNewLevel", {PlayerLevel()}), .photoId = *photo});
}

void VkMobile::PostAchievement(AchievementId achievement, const std::string& text)
{
    if (std::optional<std::string> photo = VkImages::OfAchievement(achievement))
        ShowShareDialog({.text = text, .photoId = *photo});
}

// Takes the share by value because it fills in the attachment. With the app id 123 the link is
// VK's address followed by "app123".
void VkMobile::ShowShareDialog(VkShare share)
{
    share.attachmentText = NameOf(m_gameData->CurrentGame());
    share.attachmentLink = SocialSites::Instance().vk + "app" + VkSettings::Instance()->MobileAppId;
    VKSdk::Instance().ShowShareDialog(share);
}
}
