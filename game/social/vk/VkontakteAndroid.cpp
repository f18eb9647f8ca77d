/*
 * Forwards the bridge's calls to static Java methods by name, with false or an empty text in place
 * of a missing result. Login is different: its outcome arrives later through a VKListener. Logout
 * raises its event itself, right after the Java call returns.
 */
#include "game/social/vk/VkontakteAndroid.h"

#include "engine/base/App.h"
#include "engine/base/text/Digest.h"
#include "game/social/vk/Scope.h"
#include "game/social/vk/VkListeners.h"

using namespace engine;

namespace KV::Vkontakte
{
namespace
{
// The classes are looked up by these texts at run time, so they must match the Java side exactly.
constexpr const char* wrapperClass = "ru.korvane.vk.sdk.VKSDKWrapper";
constexpr const char* sdkClass = "com.vk.sdk.VKSdk";
}

void VkontakteAndroid::Initialize(const std::string& appId) { m_java->CallStatic(wrapperClass, "initialize", {appId}); }
bool VkontakteAndroid::IsInitialized() { return m_java->CallStatic(wrapperClass, "isInitialized", {}).Or(false); }
bool VkontakteAndroid::IsLoggedIn() { return m_java->CallStatic(sdkClass, "isLoggedIn", {}).Or(false); }
std::string VkontakteAndroid::GetUid() { return m_java->CallStatic(wrapperClass, "getUid", {}).Or(std::string()); }

std::string VkontakteAndroid::GetAccessToken()
{
    // The token is one entry of a map. A missing map and a missing entry both give an empty text.
    return m_java->CallStatic(wrapperClass, "getAccessToken", {}).Or(ValueMap()).Get("accessToken").Or(std::string());
}

void VkontakteAndroid::Login()
{
    // The plugin answers on a thread of its own. This object lives as long as the program.
    Ref<VKListener> listener = New<VKListener>();
    // App::Post moves the event to the main thread, where VkontakteBase promises to raise it.
    listener->OnResult = [this] { App::Post([this] { LoginSucceed(); }); };
    listener->OnAccessDenied = [this] { App::Post([this] { LoginFail(); }); };
    const std::vector<std::string> scopes = {
        Scope::NOTIFICATIONS, Scope::FRIENDS, Scope::PHOTOS, Scope::WALL, Scope::GROUPS, Scope::OFFLINE};
    m_java->CallStatic(wrapperClass, "login", {listener, scopes});
}

void VkontakteAndroid::Logout()
{
    m_java->CallStatic(sdkClass, "logout", {});
    LogoutSucceed();
}

void VkontakteAndroid::ShowShareDialog(const VkShare& share)
{
    // The arguments go by position. The image bytes travel as Base64 text, and the listener has no
    // handlers set, so the dialog's outcome changes nothing here.
    m_java->CallStatic(wrapperClass, "ShowShareDialog",
        {share.text, ToBase64(share.png), share.photoId, share.attachmentText, share.attachmentLink,
            New<VKShareDialogListener>()});
}
}
